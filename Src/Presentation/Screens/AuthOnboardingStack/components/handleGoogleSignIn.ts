import type { AppNavigation } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, sanitizeApiErrorMessage } from '@/Core/Network'
import { recordOrEmpty } from '@/Core/parsers'
import { showAlert } from '@/Platform/dialogs/alert'
import { signInWithGoogle } from '@/Platform/otherApps/google'
import { PlatformError } from '@/Platform/phone/error'
import { translator } from '@/Presentation/Translations/translator'
import { completeAuthSession } from '@/Services/Auth/completeAuthSession'
import { payloadRecord } from '@/Services/Auth/payloadRecord'
import { googleSignInRequest, sendSignIn } from '@/Services/Auth/signIn'

const firstText = (...candidates: unknown[]): string =>
  candidates.find((value): value is string => typeof value === 'string' && value !== '') ?? ''

/** Signs in, or up, with the Google account that the person chooses. */
export async function handleGoogleSignIn(navigation: AppNavigation): Promise<void> {
  const t = translator.getT('authOnboardingStack')
  try {
    const account = await signInWithGoogle()
    if (!account) return
    const request = googleSignInRequest(account)
    const result = await sendSignIn(request)
    if (result.kind === 'challenge') {
      navigation.navigate('DeviceApprovalWaitScreen', {
        pendingApproval: result.challenge,
        retryRequest: request,
        profileSetupParams: { email: account.email, fullName: account.name ?? '', phone: '' },
      })
    } else if (result.kind === 'session') {
      const { user } = payloadRecord(result.response)
      const serverUser = recordOrEmpty(user)
      await completeAuthSession(result.response, 'signIn', {
        email: firstText(serverUser.email, account.email),
        fullName: firstText(serverUser.name, account.name),
        phone: firstText(serverUser.phone_number),
      })
    } else {
      const text = sanitizeApiErrorMessage(result.message, t('signIn.google.refused'))
      void showAlert(t('signIn.errorTitle'), text)
    }
  } catch (failure) {
    const fallback = t('signIn.google.failed')
    const isPlatformError = failure instanceof PlatformError
    const text = isPlatformError ? fallback : extractApiErrorMessage(failure, fallback)
    void showAlert(t('signIn.google.title'), text)
  }
}
