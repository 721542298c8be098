import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { extractApiErrorMessage, isFinalRefusal } from '@/Core/Network'
import { showAlert } from '@/Platform/dialogs/alert'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { FieldError, useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import type { OwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { useTranslation } from '@/Presentation/Translations/translator'
import { changeUsername, isUsername, normalizeUsername } from '@/Services/Profiles/changeUsername'
import { loadOwnProfile } from '@/Services/Profiles/ownProfile'
import { parseProfile } from '@/Services/Profiles/profile'

interface UsernameSheetProps extends FormProps {
  visible: boolean
}

interface FormProps {
  ownRecord: OwnRecord
  /** The current username, without "@". */
  username: string
  onClose(): void
}

/** Changes the username of the person, or of the page that they act as. */
export function UsernameSheet({ visible, ...formProps }: UsernameSheetProps) {
  const { t } = useTranslation()
  const title = t('settingsScreen.usernameModal.title')
  return (
    <Sheet visible={visible} onClose={formProps.onClose} heights={['55%']} title={title}>
      <SheetTitle title={title} />
      <Form {...formProps} />
    </Sheet>
  )
}

function Form({ ownRecord, username: currentUsername, onClose }: FormProps) {
  const { t } = useTranslation()
  const [input, setInput] = useState(currentUsername)
  const username = normalizeUsername(input)
  const { isPage } = ownRecord.owner

  const submit = useSubmit({
    values: input,
    validate: () => ({
      username: !isUsername(username) && t('settingsScreen.alerts.invalidUsernameMessage'),
    }),
    send: () =>
      changeUsername(ownRecord.owner, username).catch((error) => {
        if (!isFinalRefusal(error)) throw error
        const reason = extractApiErrorMessage(
          error,
          t('settingsScreen.alerts.usernameUpdateFailed'),
        )
        throw new FieldError({ username: reason })
      }),
    async findResult() {
      const record = await loadOwnProfile(ownRecord.identity)
      return record && parseProfile(record, isPage).username === username ? record : undefined
    },
    async onSuccess(record) {
      ownRecord.applyResponse(record)
      onClose()
      const messageKey = isPage ? 'pageUsernameUpdated' : 'usernameUpdated'
      await showAlert(
        t('settingsScreen.alerts.successTitle'),
        t(`settingsScreen.alerts.${messageKey}`),
      )
    },
    failureTitle: t('settingsScreen.alerts.errorTitle'),
  })

  return (
    <SheetScroll contentContainerStyle={styles.form}>
      <TextField
        label={t('settingsScreen.usernameModal.label')}
        placeholder={t('settingsScreen.usernameModal.placeholder')}
        value={input}
        maxLength={31}
        editable={!submit.busy}
        onChangeText={(text) => setInput(text.replace(/^@|\s/g, ''))}
        {...submit.field('username')}
      />
      <CommonButton
        label={t('settingsScreen.usernameModal.save')}
        loading={submit.busy}
        disabled={!username}
        onPress={() => void submit.press()}
      />
      <CommonButton
        label={t('settingsScreen.usernameModal.cancel')}
        variant="outline"
        disabled={submit.busy}
        onPress={onClose}
      />
    </SheetScroll>
  )
}

const styles = StyleSheet.create({ form: { gap: 16, paddingHorizontal: 20, paddingBottom: 24 } })
