import { shortBengaliCount } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

/** "999", "1.5k", "12k", "2.5m": a decimal only while it says something. */
export function compactCount(count: number, language: Language): string {
  if (language === 'bn') return shortBengaliCount(count)
  if (count < 1000) return String(count)
  const isMillions = count >= 1_000_000
  const inUnits = count / (isMillions ? 1_000_000 : 1000)
  const number = inUnits < 10 ? inUnits.toFixed(1).replace('.0', '') : Math.floor(inUnits)
  return `${number}${isMillions ? 'm' : 'k'}`
}
