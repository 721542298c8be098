import { useOnNotification } from '@/Presentation/Loading/useOnNotification'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'

/** Notifications after which a balance or a badge may have changed. */
const WALLET_EVENTS = /^(WITHDRAWAL|RECHARGE|MONETIZATION|VERIFICATION|AD_CAMPAIGN)_/

/** Calls `refresh` when the screen regains focus, and on notifications about money or badges. */
export function useRefetchOnWalletChange(refresh: () => void): void {
  useRefetchOnFocus(refresh)
  useOnNotification(WALLET_EVENTS, refresh)
}
