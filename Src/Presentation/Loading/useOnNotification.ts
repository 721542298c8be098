import { useEffect, useEffectEvent } from 'react'
import { isRecord } from '@/Core/records'
import { notificationKind } from '@/Services/Notifications/notification'
import { onConnected, onEvent } from '@/Services/Realtime/realtime'

/**
 * Calls `refresh` on notifications of these kinds. Also on each connect to the server, as some may
 * have been missed while offline.
 */
export function useOnNotification(kinds: RegExp, refresh: () => unknown): void {
  const onNotification = useEffectEvent((notification?: unknown) => {
    if (!isRecord(notification) || kinds.test(notificationKind(notification))) refresh()
  })
  useEffect(() => {
    const unsubscribers = [
      onEvent('new_notification', (notification) => onNotification(notification)),
      onConnected(() => onNotification()),
    ]
    return () => {
      for (const unsubscribe of unsubscribers) unsubscribe()
    }
  }, [])
}
