import type { Lookup } from '@/Presentation/Translations/keys'
import { inDigits, shortBengaliCount } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

type Texts = Lookup<'homeScreen'>

/** "999", "1.5K", "2.0M". */
export function reachText(reach: unknown, language: Language): string {
  const count = Number(reach) || 0
  if (language === 'bn') return shortBengaliCount(count)
  if (count < 1000) return String(count)
  const isMillions = count >= 1_000_000
  return `${(count / (isMillions ? 1_000_000 : 1000)).toFixed(1)}${isMillions ? 'M' : 'K'}`
}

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
