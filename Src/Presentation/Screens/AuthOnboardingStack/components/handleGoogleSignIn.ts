import type { AppNavigation } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, sanitizeApiErrorMessage } from '@/Core/Network'
import { recordIn } from '@/Core/readers'
import { showAlert } from '@/Platform/dialogs/alert'
import { signInWithGoogle } from '@/Platform/otherApps/google'
import { PlatformError } from '@/Platform/phone/error'
import { translator } from '@/Presentation/Translations/translator'
import { completeAuthSession } from '@/Services/Auth/completeAuthSession'
import { resultOf } from '@/Services/Auth/resultOf'
import { googleSignIn, sendSignIn } from '@/Services/Auth/signIn'

const textOf = (...candidates: unknown[]): string =>
  candidates.find((value): value is string => typeof value === 'string' && value !== '') ?? ''

/** Signs in, or up, with the Google account that the person chooses. */
export async function handleGoogleSignIn(navigation: AppNavigation): Promise<void> {
  const t = translator.texts('authOnboardingStack')
  try {
    const account = await signInWithGoogle()
    if (!account) return
    const request = googleSignIn(account)
    const answer = await sendSignIn(request)
    if (answer.kind === 'challenge') {
      navigation.navigate('DeviceApprovalWaitScreen', {
        pendingApproval: answer.challenge,
        retryRequest: request,
        profileSetupParams: { email: account.email, fullName: account.name ?? '', phone: '' },
      })
    } else if (answer.kind === 'session') {
      const { user } = resultOf(answer.reply)
      const known = recordIn(user)
      await completeAuthSession(answer.reply, 'signIn', {
        email: textOf(known.email, account.email),
        fullName: textOf(known.name, account.name),
        phone: textOf(known.phone_number),
      })
    } else {
      const text = sanitizeApiErrorMessage(answer.message, t('signIn.google.refused'))
      void showAlert(t('signIn.errorTitle'), text)
    }
  } catch (failure) {
    const instead = t('signIn.google.failed')
    const isPhones = failure instanceof PlatformError
    const text = isPhones ? instead : extractApiErrorMessage(failure, instead)
    void showAlert(t('signIn.google.title'), text)
  }
}
