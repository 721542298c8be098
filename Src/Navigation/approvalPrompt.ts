import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { extractApiErrorMessage } from '@/Core/Network'
import { personId } from '@/Core/person'
import { Store } from '@/Core/Store/store'
import { showAlert } from '@/Platform/alert'
import { approvalDetails } from '@/Presentation/Screens/MainApp/Dashboard/DeviceSecurity/deviceTexts'
import {
  approveDeviceApproval,
  denyDeviceApproval,
  type PendingDeviceApproval,
} from '@/Services/Auth/devices'

let lastPrompted = ''

/** Asks the person about a sign-in on a new device; the same one is not asked about twice in a row. */
export function showApprovalPrompt(approval: PendingDeviceApproval, userId: string): void {
  const requestToken = String(approval.requestToken ?? '').trim()
  if (!requestToken || requestToken === lastPrompted) return
  lastPrompted = requestToken

  const send = (decide: typeof approveDeviceApproval, title: string, fallback: string) => () => {
    // The question may outlast the token, and even the person's stay.
    const { token, user } = Store.getState().user
    if (!token || personId(user) !== userId) return
    decide(token, requestToken).catch((failure) => {
      void showAlert(title, extractApiErrorMessage(failure, fallback))
    })
  }
  const review = () => {
    if (!appNavigationRef.isReady()) return
    appNavigationRef.navigate('MainApp', {
      screen: 'DashboardStack',
      params: {
        screen: 'DeviceSecurityScreen',
        params: { focusRequestToken: requestToken },
        initial: false,
      },
    })
  }
  const title = approval.isSuspiciousLocation ? 'Suspicious login request' : 'Approve new login'
  void showAlert(title, approvalDetails(approval), [
    {
      text: 'Deny',
      style: 'destructive',
      onPress: send(denyDeviceApproval, 'Deny failed', 'Unable to deny this login request.'),
    },
    { text: 'Review', onPress: review },
    {
      text: 'Approve',
      onPress: send(
        approveDeviceApproval,
        'Approval failed',
        'Unable to approve this login request.',
      ),
    },
  ])
}
