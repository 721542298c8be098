import { useOnNotification } from '@/Presentation/Loading/useOnNotification'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'

/** Kinds of notices after which a balance or a badge may be another one. */
const ABOUT = /^(WITHDRAWAL|RECHARGE|MONETIZATION|VERIFICATION|AD_CAMPAIGN)_/

/** Does this when the person comes back to the screen, and when the staff has decided something. */
export function useWalletRefresh(refresh: () => void): void {
  useRefetchOnFocus(refresh)
  useOnNotification(ABOUT, refresh)
}
