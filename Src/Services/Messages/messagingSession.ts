import { onSignOut } from '@/Core/Session/sessionTasks'
import { onReconnect } from '@/Platform/network/network'
import { onPersonBlocked } from '@/Services/Relations/connections'
import { maybeSyncServerChats } from './chatList'
import { markPersonBlocked } from './conversations'
import { startLiveMessages } from './liveMessages'
import { sendAllWaiting } from './outbox'

/** On sign-out, tries to send queued messages before the user's data is cleared. */
onSignOut('send', sendAllWaiting)

/**
 * Keeps the signed-in user's chats up to date, and sends queued messages at once and after each
 * reconnect, until the returned function is called.
 */
export function bootstrapMessagingSession(): () => void {
  const stopListening = startLiveMessages()
  const stopBlockEvents = onPersonBlocked(markPersonBlocked)
  const stopReconnectEvents = onReconnect(() => void sendAllWaiting())
  void maybeSyncServerChats()
  void sendAllWaiting()
  return () => {
    stopListening()
    stopBlockEvents()
    stopReconnectEvents()
  }
}
