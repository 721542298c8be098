import { shortBengaliCount } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

/** "999", "1.0K", "13K", "2.5M": a decimal below ten units. */
export function foundCount(count: number, language: Language): string {
  if (language === 'bn') return shortBengaliCount(count)
  if (count < 1000) return String(count)
  const isMillions = count >= 1_000_000
  const inUnits = count / (isMillions ? 1_000_000 : 1000)
  return `${inUnits.toFixed(inUnits < 10 ? 1 : 0)}${isMillions ? 'M' : 'K'}`
}
