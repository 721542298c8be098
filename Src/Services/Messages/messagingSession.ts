import { onSignOut } from '@/Core/Session/sessionTasks'
import { onReconnect } from '@/Platform/network/network'
import { onPersonBlocked } from '@/Services/Relations/connections'
import { maybeSyncServerChats } from './chatList'
import { showPersonBlocked } from './conversations'
import { startLiveMessages } from './liveMessages'
import { sendAllWaiting } from './outbox'

/** What the person wrote gets a moment to go out before everything of theirs is cleared. */
onSignOut('send', sendAllWaiting)

/**
 * Brings the chats of the signed-in person up to date, sends what waits from the last time, and
 * keeps both so until the returned function is called.
 */
export function bootstrapMessagingSession(): () => void {
  const stopListening = startLiveMessages()
  const stopBlocking = onPersonBlocked(showPersonBlocked)
  const stopWaiting = onReconnect(() => void sendAllWaiting())
  void maybeSyncServerChats()
  void sendAllWaiting()
  return () => {
    stopListening()
    stopBlocking()
    stopWaiting()
  }
}
