import { useEffect, useEffectEvent } from 'react'
import { useOnNotification } from '@/Presentation/Loading/useOnNotification'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'

/** Notifications after which a balance or a badge may have changed. */
const WALLET_EVENTS = /^(WITHDRAWAL|RECHARGE|MONETIZATION|VERIFICATION|AD_CAMPAIGN)_/

const changeListeners = new Set<() => unknown>()

/**
 * Reloads the open screens that show a balance or a badge, and waits for them. Call this after
 * changing one: the screen that sent the change may have been closed and opened again meanwhile.
 */
export async function notifyWalletChange(): Promise<void> {
  await Promise.all([...changeListeners].map((listener) => listener()))
}

/**
 * Calls `reload` when the screen regains focus, on notifications about money or badges, and after
 * the user's own changes. Only those need "refresh", which drops a load from before the change.
 */
export function useRefetchOnWalletChange(
  reload: (method: 'invalidate' | 'refresh') => unknown,
): void {
  const refetch = () => reload('invalidate')
  useRefetchOnFocus(refetch)
  useOnNotification(WALLET_EVENTS, refetch)
  const onChange = useEffectEvent(() => reload('refresh'))
  useEffect(() => {
    const listener = () => onChange()
    changeListeners.add(listener)
    return () => void changeListeners.delete(listener)
  }, [])
}
