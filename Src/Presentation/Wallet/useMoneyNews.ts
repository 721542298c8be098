import { useNews } from '@/Presentation/Loading/useNews'
import { useReturn } from '@/Presentation/Loading/useReturn'

/** Kinds of notices after which a balance or a badge may be another one. */
const ABOUT = /^(WITHDRAWAL|RECHARGE|MONETIZATION|VERIFICATION|AD_CAMPAIGN)_/

/** Does this when the person comes back to the screen, and when the staff has decided something. */
export function useMoneyNews(look: () => void): void {
  useReturn(look)
  useNews(ABOUT, look)
}
