import { io } from 'socket.io-client'
import { BASE_URL } from '@/Core/Network'
import type { LoginApprovalStatus } from '@/Core/types'

interface StatusChange {
  requestToken?: string
  status?: LoginApprovalStatus
}

interface ApprovalListener {
  onStatus(status: LoginApprovalStatus | undefined): void
  /** Called after each connect: earlier changes may have been missed, so load the status then. */
  onConnected(): void
}

/** Reports the live status of a sign-in that needs approval. Returns the function to stop this. */
export function watchApproval(requestToken: string, listener: ApprovalListener): () => void {
  const url = BASE_URL.replace(/\/api\/v1\/?$/i, '')
  const socket = io(url, { transports: ['websocket'], forceNew: true })
  socket.on('connect', () => {
    socket.emit('join_device_approval_request', requestToken)
    listener.onConnected()
  })
  socket.on('device_approval_status_changed', (event?: StatusChange) => {
    if (event?.requestToken === requestToken) listener.onStatus(event.status)
  })
  return () => {
    socket.off()
    socket.disconnect()
  }
}
