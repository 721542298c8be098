import { io } from 'socket.io-client'
import { BASE_URL } from '@/Core/Network'
import type { LoginApprovalStatus } from '@/Core/types'

interface StatusChange {
  requestToken?: string
  status?: LoginApprovalStatus
}

interface Watcher {
  onStatus(status: LoginApprovalStatus | undefined): void
  /** The connection was lost for a while: a change may have been missed. */
  onReturn(): void
}

/** Follows one held sign-in live until the returned function is called. */
export function watchApproval(requestToken: string, watcher: Watcher): () => void {
  const address = BASE_URL.replace(/\/api\/v1\/?$/i, '')
  const socket = io(address, { transports: ['websocket'], forceNew: true })
  let hasJoined = false
  socket.on('connect', () => {
    socket.emit('join_device_approval_request', requestToken)
    if (hasJoined) watcher.onReturn()
    hasJoined = true
  })
  socket.on('device_approval_status_changed', (change?: StatusChange) => {
    if (change?.requestToken === requestToken) watcher.onStatus(change.status)
  })
  return () => {
    socket.off()
    socket.disconnect()
  }
}
