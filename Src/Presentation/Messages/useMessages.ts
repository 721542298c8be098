import { useIsFocused } from '@react-navigation/native'
import { useEffect, useSyncExternalStore } from 'react'
import { messageStore } from '@/Services/Messages/messageStore'
import {
  expirePresence,
  getAllPresence,
  onPresenceChange,
  type Presence,
} from '@/Services/Messages/presence'
import type { Conversation } from '@/Services/Messages/records'
import type { Thread } from '@/Services/Messages/threadMerge'
import { isRealtimeLost, joinRoom, onRealtimeChange } from '@/Services/Realtime/realtime'

const subscribe = (listener: () => void) => messageStore().subscribe(listener)

type Subscribe = (listener: () => void) => () => void
const subscribeToNothing: Subscribe = () => () => {}

/** Subscribes only while the screen has focus, so that a covered screen does not render again. */
const useWhileFocused = <Value>(source: Subscribe, read: () => Value): Value =>
  useSyncExternalStore(useIsFocused() ? source : subscribeToNothing, read)

/** All conversations stored on this phone, those of the user and of their pages. */
export const useConversations = (): readonly Conversation[] =>
  useWhileFocused(subscribe, () => messageStore().getCachedConversations())

export const useConversation = (id: string): Conversation | undefined =>
  useSyncExternalStore(subscribe, () => messageStore().getConversationById(id))

export const useThread = (id: string): Thread =>
  useSyncExternalStore(subscribe, () => messageStore().getCachedMessages(id))

/** Online status by user id, from live events. Each person needs a `PresenceSubscription`. */
export const useLivePresence = (): ReadonlyMap<string, Presence> =>
  useWhileFocused(onPresenceChange, getAllPresence)

/** Whether the live connection is lost, so that new messages do not arrive. */
export const useIsRealtimeLost = (): boolean =>
  useSyncExternalStore(onRealtimeChange, isRealtimeLost)

/** Subscribes to a person's online status while it is mounted. */
export function PresenceSubscription({ userId }: { userId: string }) {
  useEffect(
    () =>
      joinRoom({
        joinEvent: 'watch_presence',
        leaveEvent: 'unwatch_presence',
        id: userId,
        onEmpty: () => expirePresence(userId),
      }),
    [userId],
  )
  return null
}

/** Subscribes to the live events of a chat while it is mounted. */
export function ChatSubscription({ chatId }: { chatId: string }) {
  useEffect(
    () => joinRoom({ joinEvent: 'join_chat', leaveEvent: 'leave_chat', id: chatId }),
    [chatId],
  )
  return null
}
