import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { extractApiErrorMessage, isRefusal } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { showToast } from '@/Platform/dialogs/toast'
import { CommonButton } from '@/Presentation/Components/CommonButton'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { SheetTitle } from '@/Presentation/Components/SheetRow'
import { useTranslation } from '@/Presentation/Translations/translator'
import { changePassword } from '@/Services/Auth/devices'
import { type PasswordForm, passwordProblem } from './newPassword'

const EMPTY: PasswordForm = { current: '', next: '', again: '' }

interface PasswordSheetProps {
  visible: boolean
  onClose(): void
}

export function PasswordSheet({ visible, onClose }: PasswordSheetProps) {
  const { t } = useTranslation()
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      stops={['75%']}
      title={t('settingsScreen.passwordModal.title')}
    >
      <SheetTitle title={t('settingsScreen.passwordModal.title')} />
      <Form onDone={onClose} />
    </Sheet>
  )
}

function Form({ onDone }: { onDone(): void }) {
  const { t } = useTranslation()
  const [form, setForm] = useState(EMPTY)
  const [isSending, setSending] = useState(false)
  const field = (name: keyof PasswordForm) => ({
    secret: true,
    value: form[name],
    editable: !isSending,
    onChangeText: (text: string) => setForm((now) => ({ ...now, [name]: text })),
  })

  const submit = async () => {
    if (!currentToken()) return
    const problem = passwordProblem(form)
    if (problem) {
      showToast({
        title: t(`settingsScreen.toasts.${problem}Title`),
        message: t(`settingsScreen.toasts.${problem}Message`),
        preset: 'error',
      })
      return
    }
    setSending(true)
    try {
      await changePassword({ currentPassword: form.current, newPassword: form.next })
      showToast({
        title: t('settingsScreen.toasts.passwordUpdatedTitle'),
        message: t('settingsScreen.toasts.passwordUpdatedMessage'),
        preset: 'done',
      })
      onDone()
    } catch (error) {
      const withoutReason = t('settingsScreen.toasts.passwordChangeFailedMessage')
      // Without an answer nobody knows which password holds now.
      const [title, message] = isRefusal(error)
        ? [
            t('settingsScreen.toasts.passwordChangeFailedTitle'),
            extractApiErrorMessage(error, withoutReason),
          ]
        : [
            t('settingsScreen.toasts.passwordUnknownTitle'),
            t('settingsScreen.toasts.passwordUnknownMessage'),
          ]
      showToast({ title, message, preset: 'error' })
      setSending(false)
    }
  }

  return (
    <SheetScroll contentContainerStyle={styles.form} keyboardShouldPersistTaps="handled">
      <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.text}>
        {t('settingsScreen.passwordModal.subtitle')}
      </CommonTypography>
      <TextField
        label={t('settingsScreen.passwordModal.currentPassword')}
        autoComplete="current-password"
        {...field('current')}
      />
      <TextField
        label={t('settingsScreen.passwordModal.newPassword')}
        autoComplete="new-password"
        {...field('next')}
      />
      <TextField
        label={t('settingsScreen.passwordModal.confirmNewPassword')}
        autoComplete="new-password"
        {...field('again')}
      />
      <CommonTypography variant="small" color="secondaryContent">
        {t('settingsScreen.passwordModal.hint')}
      </CommonTypography>
      <CommonButton
        label={t('settingsScreen.passwordModal.update')}
        loading={isSending}
        disabled={isSending}
        onPress={submit}
        buttonStyle={styles.button}
        labelProps={{ variant: 'regular', fontFamily: 'Bold' }}
      />
    </SheetScroll>
  )
}

const styles = StyleSheet.create({
  form: { paddingHorizontal: 20, paddingBottom: 24 },
  text: { lineHeight: 20, marginBottom: 16 },
  button: { height: 48, paddingVertical: 0, marginTop: 16 },
})
