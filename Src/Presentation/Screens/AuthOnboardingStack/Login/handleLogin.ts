import type { AppNavigation } from '@/Core/Navigation/routes'
import { RequestError, sanitizeApiErrorMessage } from '@/Core/Network'
import { showAlert } from '@/Platform/alert'
import { completeSession } from '@/Services/Auth/completeSession'
import { readIdentifier } from '@/Services/Auth/identifier'
import { passwordSignIn, sendSignIn } from '@/Services/Auth/signIn'

export async function handleLogin(
  navigation: AppNavigation,
  typed: string,
  password: string,
): Promise<void> {
  const identifier = readIdentifier(typed)
  if (!identifier) {
    void showAlert(
      'Invalid Input',
      'Please enter a valid email or BD phone number (e.g. 01XXXXXXXXX)',
    )
    return
  }
  const profile =
    'email' in identifier
      ? { password, email: identifier.email }
      : { password, phone: identifier.phoneNumber }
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
      await completeSession(answer.reply, 'signIn', profile)
    } else {
      const fallback = 'Invalid response from server'
      void showAlert('Login Error', sanitizeApiErrorMessage(answer.message, fallback))
    }
  } catch (failure) {
    if (failure instanceof RequestError) void showAlert('Login Error', failure.message)
    else void showAlert('Error', 'An unexpected error occurred')
  }
}
