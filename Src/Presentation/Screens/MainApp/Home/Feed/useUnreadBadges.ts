import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { isRecord } from '@/Core/records'
import { afterFirstContent } from '@/Core/Session/startUp'
import { useHasSession } from '@/Core/Session/token'
import { appState } from '@/Platform/frame/appState'
import { announceMessage, isOwnMessage } from '@/Presentation/Messages/announceMessage'
import {
  addUnreadNotification,
  refreshUnreadCounts,
  refreshUnreadCountsSoon,
  type UnreadCounts,
  useUnreadCounts,
} from '@/Services/Notifications/unreadCounts'
import { onConnected, onEvent } from '@/Services/Realtime/realtime'

const PERIOD_MS = 15_000

const onNotification = (event: unknown) => {
  const type = isRecord(event) ? String(event.type ?? '') : ''
  if (type.toUpperCase() !== 'MESSAGE') addUnreadNotification()
}

const NONE: UnreadCounts = { notifications: 0, messages: 0 }

/**
 * What waits unread: asked for while the feed is in front, and raised live in between. Whoever acts
 * as a page sees none, since the counts are the person's own.
 */
export function useUnreadBadges(): UnreadCounts {
  const hasSession = useHasSession()
  const { isPage } = useActor()
  const counts = useUnreadCounts()

  useEffect(() => {
    if (!hasSession) return
    const ends = [
      onEvent('new_notification', onNotification),
      onEvent('new_message', (event) => {
        if (isOwnMessage(event)) return
        refreshUnreadCountsSoon()
        announceMessage(event)
      }),
      onEvent('messages_read', refreshUnreadCountsSoon),
      onConnected(() => void refreshUnreadCounts()),
    ]
    return () => {
      for (const end of ends) end()
    }
  }, [hasSession])

  useFocusEffect(
    useCallback(() => {
      if (!hasSession) return
      const stopWaiting = afterFirstContent(() => void refreshUnreadCounts())
      const timer = setInterval(() => {
        if (appState() === 'active') void refreshUnreadCounts()
      }, PERIOD_MS)
      return () => {
        stopWaiting()
        clearInterval(timer)
      }
    }, [hasSession]),
  )
  return isPage ? NONE : counts
}
