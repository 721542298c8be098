import type { Lookup } from '@/Presentation/Translations/keys'
import { inDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

type Texts = Lookup<'homeScreen'>

/** "45s", "2m 5s", "1h 2m 5s". */
export function watchText(watched: unknown, language: Language, t: Texts): string {
  const all = Math.max(0, Math.floor(Number(watched) || 0))
  const seconds = inDigits(all % 60, language)
  const minutes = inDigits(Math.floor(all / 60) % 60, language)
  if (all < 60) return t('postAnalytics.seconds', { seconds })
  if (all < 3600) return t('postAnalytics.minutes', { minutes, seconds })
  const hours = inDigits(Math.floor(all / 3600), language)
  return t('postAnalytics.hours', { hours, minutes, seconds })
}

/** How full a bar is, in per cent. */
export const share = (part: number, whole: number): number =>
  whole > 0 ? Math.min(100, Math.max(0, Math.round((part / whole) * 100))) : 0
