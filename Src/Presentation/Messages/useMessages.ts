import { useIsFocused } from '@react-navigation/native'
import { useEffect, useSyncExternalStore } from 'react'
import { messageStore } from '@/Services/Messages/messageStore'
import { allPresence, lookAway, onPresence, type Presence } from '@/Services/Messages/presence'
import type { Conversation } from '@/Services/Messages/records'
import type { Thread } from '@/Services/Messages/threadMerge'
import { isRealtimeAway, joinRoom, onRealtimeAway } from '@/Services/Realtime/realtime'

const subscribe = (listener: () => void) => messageStore().subscribe(listener)

type Subscribe = (listener: () => void) => () => void
const toNothing: Subscribe = () => () => {}

/** A screen that lies below another one is not drawn again until it is seen. */
const useWhileSeen = <Value>(toChanges: Subscribe, read: () => Value): Value =>
  useSyncExternalStore(useIsFocused() ? toChanges : toNothing, read)

/** Every conversation on this phone, of the person and of their pages. */
export const useConversations = (): readonly Conversation[] =>
  useWhileSeen(subscribe, () => messageStore().getCachedConversations())

export const useConversation = (id: string): Conversation | undefined =>
  useSyncExternalStore(subscribe, () => messageStore().getConversationById(id))

export const useThread = (id: string): Thread =>
  useSyncExternalStore(subscribe, () => messageStore().getCachedMessages(id))

/** What was heard live of people who are being watched. */
export const useLivePresence = (): ReadonlyMap<string, Presence> =>
  useWhileSeen(onPresence, allPresence)

/** Whether what others write can not reach this phone now. */
export const useIsAway = (): boolean => useSyncExternalStore(onRealtimeAway, isRealtimeAway)

/** Hears whether somebody is online for as long as this is on the screen. */
export function WatchedPerson({ userId }: { userId: string }) {
  useEffect(
    () =>
      joinRoom({
        join: 'watch_presence',
        leave: 'unwatch_presence',
        id: userId,
        onEmpty: () => lookAway(userId),
      }),
    [userId],
  )
  return null
}

/** Hears all that happens in a chat for as long as this is on the screen. */
export function JoinedChat({ chatId }: { chatId: string }) {
  useEffect(() => joinRoom({ join: 'join_chat', leave: 'leave_chat', id: chatId }), [chatId])
  return null
}
