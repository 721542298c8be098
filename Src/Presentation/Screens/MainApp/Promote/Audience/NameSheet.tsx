import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { showAlert } from '@/Platform/dialogs/alert'
import { Sheet } from '@/Platform/dialogs/Sheet'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { SecondaryText } from '@/Presentation/Components/Cards/Card'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { useTranslation } from '@/Presentation/Translations/translator'

interface NameSheetProps {
  /** The current name of the audience. */
  currentName?: string
  visible: boolean
  onClose(): void
  onSave(name: string): void
}

/** Asks for a name under which to save an audience. */
export function NameSheet({ currentName = '', visible, onClose, onSave }: NameSheetProps) {
  const { t } = useTranslation()
  // Kept when the sheet closes: a tap outside may have closed it by accident.
  const [typedName, setTypedName] = useState<string>()
  const name = typedName ?? currentName
  const [isMissing, setMissing] = useState(false)
  const save = () => {
    const trimmedName = name.trim()
    setMissing(!trimmedName)
    if (!trimmedName) return
    onSave(trimmedName)
    setTypedName(undefined)
    onClose()
    void showAlert(t('audience.name.savedTitle'), t('audience.name.saved'))
  }
  return (
    <Sheet visible={visible} onClose={onClose} heights={['52%']}>
      <SheetTitle title={t('audience.name.title')} />
      <View style={styles.content}>
        <SecondaryText>{t('audience.name.text')}</SecondaryText>
        <TextField
          label={t('audience.name.label')}
          error={isMissing && !name.trim() ? t('audience.name.missing') : undefined}
          autoCapitalize="sentences"
          maxLength={60}
          value={name}
          onChangeText={setTypedName}
          onSubmitEditing={save}
        />
        <CommonButton label={t('audience.name.save')} onPress={save} />
      </View>
    </Sheet>
  )
}

const styles = StyleSheet.create({ content: { gap: 16, paddingHorizontal: 20, paddingTop: 4 } })
