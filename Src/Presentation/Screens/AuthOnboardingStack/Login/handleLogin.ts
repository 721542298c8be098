import type { AppNavigation } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, RequestError, sanitizeApiErrorMessage } from '@/Core/Network'
import { showAlert } from '@/Platform/dialogs/alert'
import { translator } from '@/Presentation/Translations/translator'
import { completeAuthSession } from '@/Services/Auth/completeAuthSession'
import { profileParams, readIdentifier } from '@/Services/Auth/identifier'
import { passwordSignIn, sendSignIn } from '@/Services/Auth/signIn'

export async function handleLogin(
  navigation: AppNavigation,
  typed: string,
  password: string,
): Promise<void> {
  const t = translator.texts('authOnboardingStack')
  const identifier = readIdentifier(typed)
  if (!identifier) return
  const profile = profileParams(identifier, password)
  try {
    const request = passwordSignIn(identifier, password)
    const answer = await sendSignIn(request)
    if (answer.kind === 'challenge') {
      navigation.navigate('DeviceApprovalWaitScreen', {
        pendingApproval: answer.challenge,
        retryRequest: request,
        profileSetupParams: profile,
      })
    } else if (answer.kind === 'session') {
      await completeAuthSession(answer.reply, 'signIn', profile)
    } else {
      const text = sanitizeApiErrorMessage(answer.message, t('signIn.invalidReply'))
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
