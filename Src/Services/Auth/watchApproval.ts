import { io } from 'socket.io-client'
import { BASE_URL } from '@/Core/Network'
import type { LoginApprovalStatus } from '@/Core/types'

interface StatusChange {
  requestToken?: string
  status?: LoginApprovalStatus
}

interface Watcher {
  onStatus(status: LoginApprovalStatus | undefined): void
  /** Only from now on is every change reported: an earlier one may have been missed. */
  onConnected(): void
}

/** Follows one held sign-in live until the returned function is called. */
export function watchApproval(requestToken: string, watcher: Watcher): () => void {
  const address = BASE_URL.replace(/\/api\/v1\/?$/i, '')
  const socket = io(address, { transports: ['websocket'], forceNew: true })
  socket.on('connect', () => {
    socket.emit('join_device_approval_request', requestToken)
    watcher.onConnected()
  })
  socket.on('device_approval_status_changed', (change?: StatusChange) => {
    if (change?.requestToken === requestToken) watcher.onStatus(change.status)
  })
  return () => {
    socket.off()
    socket.disconnect()
  }
}
