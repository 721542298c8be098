import { isRecord } from '@/Core/records'
import { currentToken } from '@/Core/Session/token'
import { joinRoom, onConnected, onEvent, openRealtime } from '@/Services/Realtime/realtime'
import {
  fetchPendingDeviceApprovals,
  ownDeviceId,
  type PendingDeviceApproval,
  readPendingApproval,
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
  let ended = false
  const pendingApprovals = async () =>
    currentToken() ? fetchPendingDeviceApprovals().catch(() => []) : []
  const syncPendingApprovals = async () => {
    const [first] = await pendingApprovals()
    if (first && !ended) onApproval(first)
  }
  const ends = [
    joinRoom({ join: 'join_user', id: userId }),
    onConnected(syncPendingApprovals),
    onEvent('device_approval_requested', async (event) => {
      if (!isRecord(event)) return
      const approval = readPendingApproval(event)
      if (approval.deviceId !== (await ownDeviceId()) && !ended) onApproval(approval)
    }),
    openRealtime(userId, pendingApprovals),
  ]
  return () => {
    ended = true
    for (const end of ends) end()
  }
}
