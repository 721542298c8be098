import { io } from 'socket.io-client'
import { BASE_URL } from '@/Core/Network'
import type { LoginApprovalStatus } from '@/Core/types'

interface StatusChange {
  requestToken?: string
  status?: LoginApprovalStatus
}

interface Watcher {
  onStatus(status: LoginApprovalStatus | undefined): void
  /** Called after each connect: earlier changes may have been missed, so load the status then. */
  onConnected(): void
}

/** Reports the live status of a sign-in that needs approval. Returns the function to stop this. */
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
