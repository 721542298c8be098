import { extractApiErrorMessage } from '@/Core/Network'
import { personId } from '@/Core/person'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { Store } from '@/Core/Store/store'
import { deviceTexts } from '@/Presentation/Screens/MainApp/Dashboard/DeviceSecurity/deviceTexts'
import { translator } from '@/Presentation/Translations/translator'
import {
  approveDeviceApproval,
  denyDeviceApproval,
  type PendingDeviceApproval,
} from '@/Services/Auth/devices'
import { openDeepLink } from './Arrivals/arrivals'

let lastPromptKey = ''

/** Asks whether to approve a sign-in on a new device. Ignores a repeat of the last request. */
export function showApprovalPrompt(approval: PendingDeviceApproval, userId: string): void {
  if (personId(Store.getState().user.user) !== userId) return
  const requestToken = String(approval.requestToken ?? '').trim()
  const promptKey = `${sessionNumber()} ${requestToken}`
  if (!requestToken || promptKey === lastPromptKey) return
  lastPromptKey = promptKey

  // This `showAlert` does nothing once the session has ended.
  const { showAlert } = dialogsUntilSignOut()
  const t = translator.getT()
  const respond = (choice: 'approve' | 'deny') => () => {
    const decide = choice === 'approve' ? approveDeviceApproval : denyDeviceApproval
    decide(requestToken).catch((error) => {
      const text = extractApiErrorMessage(error, t(`devices.question.${choice}Failed`))
      void showAlert(t(`devices.alerts.${choice}FailedTitle`), text)
    })
  }
  const title = t(`devices.question.${approval.isSuspiciousLocation ? 'suspiciousTitle' : 'title'}`)
  void showAlert(title, deviceTexts(t, translator.language).approvalDetails(approval), [
    { text: t('devices.deny'), style: 'destructive', onPress: respond('deny') },
    {
      text: t('devices.review'),
      onPress: () => openDeepLink({ type: 'deviceSecurity', requestToken }),
    },
    { text: t('devices.approve'), onPress: respond('approve') },
  ])
}
