import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { formatDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

type Translate = TranslateFunction<'homeScreen'>

/** "45s", "2m 5s", "1h 2m 5s". */
export function watchTimeText(duration: unknown, language: Language, t: Translate): string {
  const totalSeconds = Math.max(0, Math.floor(Number(duration) || 0))
  const seconds = formatDigits(totalSeconds % 60, language)
  const minutes = formatDigits(Math.floor(totalSeconds / 60) % 60, language)
  if (totalSeconds < 60) return t('postAnalytics.seconds', { seconds })
  if (totalSeconds < 3600) return t('postAnalytics.minutes', { minutes, seconds })
  const hours = formatDigits(Math.floor(totalSeconds / 3600), language)
  return t('postAnalytics.hours', { hours, minutes, seconds })
}

/** How full a bar is, in per cent. */
export const percentOf = (value: number, total: number): number =>
  total > 0 ? Math.min(100, Math.max(0, Math.round((value / total) * 100))) : 0
