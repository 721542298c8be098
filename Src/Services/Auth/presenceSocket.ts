import { io } from 'socket.io-client'
import { V2_BASE_URL } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'
import { currentToken } from '@/Core/Session/token'
import { appState, onAppState } from '@/Platform/frame/appState'
import {
  fetchPendingDeviceApprovals,
  type PendingDeviceApproval,
  readPendingApproval,
} from './devices'

const SHORTEST_WAIT_MS = 2000
const LONGEST_WAIT_MS = 300_000

/**
 * Shows the person as online and reports sign-ins that wait for them: live, and after each time
 * that the connection was away. Ends with the returned function.
 */
export function openPresence(
  userId: string,
  onApproval: (approval: PendingDeviceApproval) => void,
): () => void {
  let ended = false
  const socket = io(V2_BASE_URL, {
    transports: ['websocket'],
    // Read at each connection, since the token may have been renewed.
    auth: (give) => give({ token: currentToken(), userId }),
    reconnectionAttempts: 15,
    reconnectionDelay: SHORTEST_WAIT_MS,
  })
  const pendingApprovals = async () => {
    const token = currentToken()
    return token ? fetchPendingDeviceApprovals(token).catch(() => []) : []
  }
  const join = async () => {
    socket.emit('join_user', userId)
    const [first] = await pendingApprovals()
    if (first && !ended) onApproval(first)
  }

  let wait = SHORTEST_WAIT_MS
  let lastConnectedAt = Date.now()
  /**
   * The client comes back by itself from everything but a server that has sent it away, most often
   * because the session is over. Any call finds that out, and signs out or renews it.
   */
  const comeBack = async () => {
    await pendingApprovals()
    if (Date.now() - lastConnectedAt > LONGEST_WAIT_MS) wait = SHORTEST_WAIT_MS
    setTimeout(() => !ended && socket.connect(), wait)
    // One that sends everybody away must not be asked without end.
    wait = Math.min(wait * 2, LONGEST_WAIT_MS)
  }
  socket.on('connect', () => {
    lastConnectedAt = Date.now()
    void join()
  })
  socket.on('disconnect', (cause) => {
    if (cause === 'io server disconnect') void comeBack()
  })
  socket.on('connect_error', () => {
    if (!socket.active) void comeBack()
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
