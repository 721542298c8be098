import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { formatDigits, formatDuration } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

/** "45s", or "1:05" from a minute up. */
export function soundTime(
  seconds: number,
  language: Language,
  t: TranslateFunction<'homeScreen'>,
): string {
  const rounded = Number.isFinite(seconds) && seconds > 0 ? Math.round(seconds) : 0
  // The exact length decides: 59.6 seconds are shown as "60s", not as "1:00".
  if (seconds < 60) return t('sounds.seconds', { number: formatDigits(rounded, language) })
  return formatDigits(formatDuration(rounded), language)
}
