import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { extractApiErrorMessage, isRefusal } from '@/Core/Network'
import { showAlert } from '@/Platform/dialogs/alert'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { FieldProblem, useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import type { OwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { useTranslation } from '@/Presentation/Translations/translator'
import { bareUsername, changeUsername, isUsername } from '@/Services/Profiles/changeUsername'
import { loadOwnProfile } from '@/Services/Profiles/ownProfile'
import { profileOf } from '@/Services/Profiles/profile'

interface UsernameSheetProps extends FormProps {
  visible: boolean
}

interface FormProps {
  own: OwnRecord
  /** The current username, without "@". */
  username: string
  onClose(): void
}

/** Changes the username of the person, or of the page that they act as. */
export function UsernameSheet({ visible, ...form }: UsernameSheetProps) {
  const { t } = useTranslation()
  const title = t('settingsScreen.usernameModal.title')
  return (
    <Sheet visible={visible} onClose={form.onClose} stops={['55%']} title={title}>
      <SheetTitle title={title} />
      <Form {...form} />
    </Sheet>
  )
}

function Form({ own, username: present, onClose }: FormProps) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState(present)
  const username = bareUsername(typed)
  const { isPage } = own.owner

  const submit = useSubmit({
    values: typed,
    check: () => ({
      username: !isUsername(username) && t('settingsScreen.alerts.invalidUsernameMessage'),
    }),
    send: () =>
      changeUsername(own.owner, username).catch((error) => {
        if (!isRefusal(error)) throw error
        const why = extractApiErrorMessage(error, t('settingsScreen.alerts.usernameUpdateFailed'))
        throw new FieldProblem({ username: why })
      }),
    async findOut() {
      const record = await loadOwnProfile(own.identity)
      return record && profileOf(record, isPage).username === username ? record : undefined
    },
    async done(record) {
      own.takeOver(record)
      onClose()
      const done = isPage ? 'pageUsernameUpdated' : 'usernameUpdated'
      await showAlert(t('settingsScreen.alerts.successTitle'), t(`settingsScreen.alerts.${done}`))
    },
    failure: t('settingsScreen.alerts.errorTitle'),
  })

  return (
    <SheetScroll contentContainerStyle={styles.form}>
      <TextField
        label={t('settingsScreen.usernameModal.label')}
        placeholder={t('settingsScreen.usernameModal.placeholder')}
        value={typed}
        maxLength={31}
        editable={!submit.busy}
        onChangeText={(text) => setTyped(text.replace(/^@|\s/g, ''))}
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
