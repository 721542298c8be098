import { useEffect, useEffectEvent } from 'react'
import { isRecord } from '@/Core/records'
import { kindOf } from '@/Services/Notifications/notification'
import { onConnected, onEvent } from '@/Services/Realtime/realtime'

/** Does this when a notice of such a kind comes, and when one may have been missed. */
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
