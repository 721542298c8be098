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
  const t = translator.getT('authOnboardingStack')
  const identifier = parseIdentifier(input)
  if (!identifier) return
  const profile = profileParams(identifier, password)
  try {
    const request = passwordSignInRequest(identifier, password)
    const result = await sendSignIn(request)
    if (result.kind === 'challenge') {
      navigation.navigate('DeviceApprovalWaitScreen', {
        pendingApproval: result.challenge,
        retryRequest: request,
        profileSetupParams: profile,
      })
    } else if (result.kind === 'session') {
      await completeAuthSession(result.response, 'signIn', profile)
    } else {
      const text = sanitizeApiErrorMessage(result.message, t('signIn.invalidReply'))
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
