import { shortBengaliCount } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

const UNITS = [
  [1_000_000_000, 'B'],
  [1_000_000, 'M'],
  [1000, 'K'],
] as const

/** "999", "1.5K", "2M": one decimal while it says something. */
export function shortCount(count: number, language: Language): string {
  if (language === 'bn') return shortBengaliCount(count)
  const unit = UNITS.find(([size]) => count >= size)
  if (!unit) return String(Math.floor(count) || 0)
  const [size, letter] = unit
  return `${(count / size).toFixed(1).replace(/\.0$/, '')}${letter}`
}
