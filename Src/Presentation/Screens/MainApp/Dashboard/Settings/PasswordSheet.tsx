import { type RefObject, useRef, useState } from 'react'
import { StyleSheet } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, isCredentialRefusal, isRateLimited } from '@/Core/Network'
import { showAlert } from '@/Platform/dialogs/alert'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { showToast } from '@/Platform/dialogs/toast'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { SecondaryText } from '@/Presentation/Components/Cards/Card'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { useTranslation } from '@/Presentation/Translations/translator'
import { changePassword } from '@/Services/Auth/devices'
import { type PasswordForm, passwordProblem } from './newPassword'

const EMPTY: PasswordForm = { current: '', next: '', again: '' }

/** Prevents a second success message if a reopened form submits the same change again. */
let announcedResponse: object | undefined

interface PasswordSheetProps {
  visible: boolean
  onClose(): void
}

export function PasswordSheet({ visible, onClose }: PasswordSheetProps) {
  const { t } = useTranslation()
  const possiblyReplacedPasswordRef = useRef<string>(undefined)
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      heights={['85%']}
      title={t('settingsScreen.passwordModal.title')}
    >
      <SheetTitle title={t('settingsScreen.passwordModal.title')} />
      <Form possiblyReplacedPasswordRef={possiblyReplacedPasswordRef} onClose={onClose} />
    </Sheet>
  )
}

interface FormProps {
  /** The old password, while it is unknown whether a change has replaced it. */
  possiblyReplacedPasswordRef: RefObject<string | undefined>
  onClose(): void
}

function Form({ possiblyReplacedPasswordRef, onClose }: FormProps) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [typedPasswords, setTypedPasswords] = useState(EMPTY)
  const submit = useSubmit({
    values: typedPasswords,
    validate() {
      const problem = passwordProblem(typedPasswords)
      const text = problem && t(`settingsScreen.toasts.${problem}Message`)
      return {
        current: problem === 'currentPasswordRequired' && text,
        next: (problem === 'weakPassword' || problem === 'chooseNewPassword') && text,
        again: problem === 'passwordMismatch' && text,
      }
    },
    send: () =>
      changePassword({ currentPassword: typedPasswords.current, newPassword: typedPasswords.next }),
    onSuccess(response) {
      possiblyReplacedPasswordRef.current = undefined
      onClose()
      // If the form was reopened and sent the same change again, both get the same response.
      if (response === announcedResponse) return
      announcedResponse = response
      void showAlert(
        t('settingsScreen.toasts.passwordUpdatedTitle'),
        t('settingsScreen.toasts.passwordUpdatedMessage'),
        [
          {
            text: t('settingsScreen.security.whereLoggedIn'),
            onPress: () => navigation.navigate('DeviceSecurityScreen'),
          },
          { text: t('dialogs.ok'), style: 'cancel' },
        ],
      )
    },
    onFailure(_, { error, isOutcomeUnknown }) {
      const showError = (title: string, message: string) =>
        showToast({ title, message, preset: 'error' })
      if (isOutcomeUnknown && !isCredentialRefusal(error)) {
        // The response was lost: either password may be the valid one.
        possiblyReplacedPasswordRef.current ??= typedPasswords.current
        showError(
          t('settingsScreen.toasts.passwordUnknownTitle'),
          t('settingsScreen.toasts.passwordUnknownMessage'),
        )
      } else if (
        isCredentialRefusal(error) &&
        !isRateLimited(error) &&
        typedPasswords.current === possiblyReplacedPasswordRef.current
      ) {
        // The server refuses the old password now: the earlier change was most likely saved.
        showError(
          t('settingsScreen.toasts.passwordHoldsTitle'),
          t('settingsScreen.toasts.passwordHoldsMessage'),
        )
      } else {
        showError(
          t('settingsScreen.toasts.passwordChangeFailedTitle'),
          extractApiErrorMessage(error, t('settingsScreen.toasts.passwordChangeFailedMessage')),
        )
      }
    },
  })
  const field = (name: keyof PasswordForm) => ({
    secret: true,
    value: typedPasswords[name],
    editable: !submit.busy,
    onChangeText: (text: string) => setTypedPasswords((prev) => ({ ...prev, [name]: text })),
    ...submit.field(name),
  })

  return (
    <SheetScroll contentContainerStyle={styles.form}>
      <SecondaryText>{t('settingsScreen.passwordModal.subtitle')}</SecondaryText>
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
