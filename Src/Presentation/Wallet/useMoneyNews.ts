import { useEffect, useEffectEvent } from 'react'
import { isRecord } from '@/Core/records'
import { useReturn } from '@/Presentation/Loading/useReturn'
import { onConnected, onEvent } from '@/Services/Realtime/realtime'

/** Kinds of notices after which a balance or a badge may be another one. */
const ABOUT = /^(WITHDRAWAL|RECHARGE|MONETIZATION|VERIFICATION|AD_CAMPAIGN)_/

/** Does this when the person comes back to the screen, and when the staff has decided something. */
export function useMoneyNews(look: () => void): void {
  useReturn(look)
  const heard = useEffectEvent((notice?: unknown) => {
    if (!isRecord(notice) || ABOUT.test(String(notice.type))) look()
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
