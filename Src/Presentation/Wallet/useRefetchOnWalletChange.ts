import { useEffect, useEffectEvent } from 'react'
import { createListeners } from '@/Platform/listeners'
import { useOnNotification } from '@/Presentation/Loading/useOnNotification'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'

/** Notifications after which a balance or a badge may have changed. */
const WALLET_EVENTS = /^(WITHDRAWAL|RECHARGE|MONETIZATION|VERIFICATION|AD_CAMPAIGN)_/

/** The listeners add what they load to the list that they get. */
const changeListeners = createListeners<unknown[]>()

/**
 * Reloads the open screens that show a balance or a badge, and waits for them. Call this after
 * changing one: the screen that sent the change may have been closed and opened again meanwhile.
 */
export async function notifyWalletChange(): Promise<void> {
  const loads: unknown[] = []
  changeListeners.notify(loads)
  await Promise.all(loads)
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
  useEffect(() => changeListeners.add((loads) => loads.push(onChange())), [])
}
