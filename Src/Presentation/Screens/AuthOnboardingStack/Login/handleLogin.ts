import type { AppNavigation } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, RequestError, sanitizeApiErrorMessage } from '@/Core/Network'
import { showAlert } from '@/Platform/dialogs/alert'
import { translator } from '@/Presentation/Translations/translator'
import { completeAuthSession } from '@/Services/Auth/completeAuthSession'
import { parseIdentifier, profileParams } from '@/Services/Auth/identifier'
import { passwordSignInRequest, sendSignIn } from '@/Services/Auth/signIn'

export async function handleLogin(
  navigation: AppNavigation,
  input: string,
  password: string,
): Promise<void> {
  const t = translator.texts('authOnboardingStack')
  const identifier = parseIdentifier(input)
  if (!identifier) return
  const profile = profileParams(identifier, password)
  try {
    const request = passwordSignInRequest(identifier, password)
    const response = await sendSignIn(request)
    if (response.kind === 'challenge') {
      navigation.navigate('DeviceApprovalWaitScreen', {
        pendingApproval: response.challenge,
        retryRequest: request,
        profileSetupParams: profile,
      })
    } else if (response.kind === 'session') {
      await completeAuthSession(response.response, 'signIn', profile)
    } else {
      const text = sanitizeApiErrorMessage(response.message, t('signIn.invalidReply'))
      void showAlert(t('signIn.loginErrorTitle'), text)
    }
  } catch (failure) {
    if (failure instanceof RequestError) {
      void showAlert(t('signIn.loginErrorTitle'), extractApiErrorMessage(failure))
    } else {
      void showAlert(t('signIn.errorTitle'), t('signIn.unexpected'))
    }
  }
}
