import { isRecord } from '@/Core/records'
import { currentToken } from '@/Core/Session/token'
import { joinRoom, onConnected, onEvent, openRealtime } from '@/Services/Realtime/realtime'
import {
  fetchPendingDeviceApprovals,
  ownDeviceId,
  type PendingDeviceApproval,
  parsePendingApproval,
} from './devices'

/**
 * Shows the person as online and reports new sign-ins that need their approval. After each connect
 * or return to the foreground, reports one that is still pending. Returns the function to stop
 * this.
 */
export function openPresence(
  userId: string,
  onApproval: (approval: PendingDeviceApproval) => void,
): () => void {
  let isClosed = false
  const loadPendingApprovals = async () =>
    currentToken() ? fetchPendingDeviceApprovals().catch(() => []) : []
  const syncPendingApprovals = async () => {
    const [first] = await loadPendingApprovals()
    if (first && !isClosed) onApproval(first)
  }
  const unsubscribers = [
    joinRoom({ joinEvent: 'join_user', id: userId }),
    onConnected(syncPendingApprovals),
    onEvent('device_approval_requested', async (event) => {
      if (!isRecord(event)) return
      const approval = parsePendingApproval(event)
      if (approval.deviceId !== (await ownDeviceId()) && !isClosed) onApproval(approval)
    }),
    // Any authenticated call shows whether the session has expired.
    openRealtime(userId, loadPendingApprovals),
  ]
  return () => {
    isClosed = true
    for (const unsubscribe of unsubscribers) unsubscribe()
  }
}
