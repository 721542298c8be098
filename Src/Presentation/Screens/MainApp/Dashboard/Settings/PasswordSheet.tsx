import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { extractApiErrorMessage } from '@/Core/Network'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { showToast } from '@/Platform/dialogs/toast'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Quiet } from '@/Presentation/Components/Cards/Card'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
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
      stops={['85%']}
      title={t('settingsScreen.passwordModal.title')}
    >
      <SheetTitle title={t('settingsScreen.passwordModal.title')} />
      <Form onClose={onClose} />
    </Sheet>
  )
}

function Form({ onClose }: { onClose(): void }) {
  const { t } = useTranslation()
  const [form, setForm] = useState(EMPTY)
  const submit = useSubmit({
    values: form,
    check() {
      const problem = passwordProblem(form)
      const text = problem && t(`settingsScreen.toasts.${problem}Message`)
      return {
        current: problem === 'currentPasswordRequired' && text,
        next: (problem === 'weakPassword' || problem === 'chooseNewPassword') && text,
        again: problem === 'passwordMismatch' && text,
      }
    },
    send: () => changePassword({ currentPassword: form.current, newPassword: form.next }),
    done() {
      showToast({
        title: t('settingsScreen.toasts.passwordUpdatedTitle'),
        message: t('settingsScreen.toasts.passwordUpdatedMessage'),
        preset: 'done',
      })
      onClose()
    },
    failure: t('settingsScreen.toasts.passwordChangeFailedTitle'),
    failed(_, { error, isUnclear }) {
      const withoutReason = t('settingsScreen.toasts.passwordChangeFailedMessage')
      // Without an answer nobody knows which password holds now.
      const [title, message] = isUnclear
        ? [
            t('settingsScreen.toasts.passwordUnknownTitle'),
            t('settingsScreen.toasts.passwordUnknownMessage'),
          ]
        : [
            t('settingsScreen.toasts.passwordChangeFailedTitle'),
            extractApiErrorMessage(error, withoutReason),
          ]
      showToast({ title, message, preset: 'error' })
    },
  })
  const field = (name: keyof PasswordForm) => ({
    secret: true,
    value: form[name],
    editable: !submit.busy,
    onChangeText: (text: string) => setForm((now) => ({ ...now, [name]: text })),
    ...submit.field(name),
  })

  return (
    <SheetScroll contentContainerStyle={styles.form}>
      <Quiet>{t('settingsScreen.passwordModal.subtitle')}</Quiet>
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
        hint={t('settingsScreen.passwordModal.hint')}
        autoComplete="new-password"
        {...field('again')}
      />
      <CommonButton
        label={t('settingsScreen.passwordModal.update')}
        loading={submit.busy}
        onPress={() => void submit.press()}
      />
      <CommonButton
        label={t('settingsScreen.passwordModal.cancel')}
        variant="outline"
        disabled={submit.busy}
        onPress={onClose}
      />
    </SheetScroll>
  )
}

const styles = StyleSheet.create({ form: { gap: 16, paddingHorizontal: 20, paddingBottom: 24 } })
