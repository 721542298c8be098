import { io } from 'socket.io-client'
import { V2_BASE_URL } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'
import { appState, onAppState } from '@/Platform/frame/appState'
import {
  fetchPendingDeviceApprovals,
  type PendingDeviceApproval,
  readPendingApproval,
} from './devices'

const RECONNECTION_WAIT_MS = 2000

/**
 * Shows the person as online and reports sign-ins that wait for them: live, and after each time
 * that the connection was away. Ends with the returned function.
 */
export function openPresence(
  token: string,
  userId: string,
  onApproval: (approval: PendingDeviceApproval) => void,
): () => void {
  let ended = false
  const socket = io(V2_BASE_URL, {
    transports: ['websocket'],
    auth: { token, userId },
    reconnectionAttempts: 15,
    reconnectionDelay: RECONNECTION_WAIT_MS,
  })
  const join = async () => {
    socket.emit('join_user', userId)
    const [first] = await fetchPendingDeviceApprovals(token).catch(() => [])
    if (first && !ended) onApproval(first)
  }
  socket.on('connect', join)
  socket.on('disconnect', async (cause) => {
    // The client comes back by itself from everything but this: the server has sent it away, most
    // often because the session is over. Any call finds that out, and signs out or renews it.
    if (cause !== 'io server disconnect') return
    await fetchPendingDeviceApprovals(token).catch(() => [])
    if (!ended) setTimeout(() => !ended && socket.connect(), RECONNECTION_WAIT_MS)
  })
  socket.on('device_approval_requested', (approval?: AnyRecord) => {
    if (isRecord(approval)) onApproval(readPendingApproval(approval))
  })
  let wasActive = appState() === 'active'
  const stopWatching = onAppState((state) => {
    const isBack = state === 'active' && !wasActive
    wasActive = state === 'active'
    if (!isBack) return
    if (socket.connected) void join()
    else socket.connect()
  })
  return () => {
    ended = true
    stopWatching()
    socket.off()
    socket.disconnect()
  }
}
