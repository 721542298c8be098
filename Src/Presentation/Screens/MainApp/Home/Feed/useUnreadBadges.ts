import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { afterFirstContent } from '@/Core/Session/startUp'
import { useHasSession } from '@/Core/Session/token'
import { announceMessage, isOwnMessage } from '@/Presentation/Messages/announceMessage'
import { notificationKind } from '@/Services/Notifications/notification'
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

const countNotification = (event: unknown) => {
  if (notificationKind(event) !== 'MESSAGE') addUnreadNotification()
}

const ZERO_COUNTS: UnreadCounts = { notifications: 0, messages: 0 }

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
    const ifFocused = (refresh: () => void) => () => navigation.isFocused() && refresh()
    const refreshSoon = ifFocused(refreshUnreadCountsSoon)
    const unsubscribers = [
      onEvent('new_notification', countNotification),
      onEvent('new_message', async (event) => {
        const session = sessionNumber()
        if ((await isOwnMessage(event)) || session !== sessionNumber()) return
        refreshSoon()
        announceMessage(event)
      }),
      onEvent('message_deleted', refreshSoon),
      onEvent('messages_read', refreshSoon),
      onConnected(ifFocused(refreshUnreadCounts)),
    ]
    return () => {
      for (const unsubscribe of unsubscribers) unsubscribe()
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
  return isPage ? ZERO_COUNTS : counts
}
