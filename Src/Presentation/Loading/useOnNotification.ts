import { useEffect, useEffectEvent } from 'react'
import { isRecord } from '@/Core/records'
import { kindOf } from '@/Services/Notifications/notification'
import { onConnected, onEvent } from '@/Services/Realtime/realtime'

/**
 * Calls `refresh` on notifications of these kinds. Also on each connect to the server, as some may
 * have been missed while offline.
 */
export function useOnNotification(kinds: RegExp, refresh: () => unknown): void {
  const heard = useEffectEvent((notice?: unknown) => {
    if (!isRecord(notice) || kinds.test(kindOf(notice))) refresh()
  })
  useEffect(() => {
    const ends = [
      onEvent('new_notification', (notice) => heard(notice)),
      onConnected(() => heard()),
    ]
    return () => {
      for (const end of ends) end()
    }
  }, [])
}
