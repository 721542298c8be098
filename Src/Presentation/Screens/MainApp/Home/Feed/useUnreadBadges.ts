import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { afterFirstContent } from '@/Core/Session/startUp'
import { useHasSession } from '@/Core/Session/token'
import { announceMessage, isOwnMessage } from '@/Presentation/Messages/announceMessage'
import { kindOf } from '@/Services/Notifications/notification'
import {
  addUnreadNotification,
  refreshUnreadCounts,
  refreshUnreadCountsOnce,
  refreshUnreadCountsSoon,
  type UnreadCounts,
  useUnreadCounts,
  watchUnreadCounts,
} from '@/Services/Notifications/unreadCounts'
import { onConnected, onEvent } from '@/Services/Realtime/realtime'

const onNotification = (event: unknown) => {
  if (kindOf(event) !== 'MESSAGE') addUnreadNotification()
}

const NONE: UnreadCounts = { notifications: 0, messages: 0 }

/**
 * The unread counts: refetched while the feed is focused, and updated by live events. Zero while
 * acting as a page, since they are the person's own.
 */
export function useUnreadBadges(): UnreadCounts {
  const hasSession = useHasSession()
  const navigation = useAppNavigation()
  const { isPage } = useActor()
  const counts = useUnreadCounts()

  useEffect(() => {
    if (!hasSession) return
    // Not while the feed is covered: the counts are refreshed on return.
    const ifSeen = (refresh: () => void) => () => navigation.isFocused() && refresh()
    const chatsChanged = ifSeen(refreshUnreadCountsSoon)
    const ends = [
      onEvent('new_notification', onNotification),
      onEvent('new_message', async (event) => {
        const session = sessionNumber()
        if ((await isOwnMessage(event)) || session !== sessionNumber()) return
        chatsChanged()
        announceMessage(event)
      }),
      onEvent('message_deleted', chatsChanged),
      onEvent('messages_read', chatsChanged),
      onConnected(ifSeen(refreshUnreadCounts)),
    ]
    return () => {
      for (const end of ends) end()
    }
  }, [hasSession, navigation])

  useFocusEffect(
    useCallback(() => {
      if (!hasSession) return
      const stopWaiting = afterFirstContent(refreshUnreadCountsOnce)
      const stopWatching = watchUnreadCounts()
      return () => {
        stopWaiting()
        stopWatching()
      }
    }, [hasSession]),
  )
  return isPage ? NONE : counts
}
