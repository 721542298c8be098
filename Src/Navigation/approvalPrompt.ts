import { extractApiErrorMessage } from '@/Core/Network'
import { personId } from '@/Core/person'
import { sessionDialogs } from '@/Core/Session/sessionDialogs'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { Store } from '@/Core/Store/store'
import { deviceTexts } from '@/Presentation/Screens/MainApp/Dashboard/DeviceSecurity/deviceTexts'
import { translator } from '@/Presentation/Translations/translator'
import {
  approveDeviceApproval,
  denyDeviceApproval,
  type PendingDeviceApproval,
} from '@/Services/Auth/devices'
import { leadTo } from './Arrivals/arrivals'

let lastPrompted = ''

/** Asks whether to approve a sign-in on a new device. Ignores a repeat of the last request. */
export function showApprovalPrompt(approval: PendingDeviceApproval, userId: string): void {
  if (personId(Store.getState().user.user) !== userId) return
  const requestToken = String(approval.requestToken ?? '').trim()
  const prompted = `${sessionNumber()} ${requestToken}`
  if (!requestToken || prompted === lastPrompted) return
  lastPrompted = prompted

  const { showAlert } = sessionDialogs()
  const t = translator.texts()
  const send = (choice: 'approve' | 'deny') => () => {
    const decide = choice === 'approve' ? approveDeviceApproval : denyDeviceApproval
    decide(requestToken).catch((failure) => {
      const text = extractApiErrorMessage(failure, t(`devices.question.${choice}Failed`))
      void showAlert(t(`devices.alerts.${choice}FailedTitle`), text)
    })
  }
  const title = t(`devices.question.${approval.isSuspiciousLocation ? 'suspiciousTitle' : 'title'}`)
  void showAlert(title, deviceTexts(t, translator.language).approvalDetails(approval), [
    { text: t('devices.deny'), style: 'destructive', onPress: send('deny') },
    {
      text: t('devices.review'),
      onPress: () => leadTo({ type: 'deviceSecurity', requestToken }),
    },
    { text: t('devices.approve'), onPress: send('approve') },
  ])
}
