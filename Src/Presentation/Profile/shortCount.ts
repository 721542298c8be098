import type { Lookup } from '@/Presentation/Translations/keys'
import { inDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

const UNITS = [
  [1_000_000_000, 'billions'],
  [1_000_000, 'millions'],
  [1000, 'thousands'],
] as const

/** "999", "1.5K", "2M": one decimal while it says something. */
export function shortCount(count: number, language: Language, t: Lookup<'homeScreen'>): string {
  const unit = UNITS.find(([size]) => count >= size)
  if (!unit) return inDigits(Math.floor(count) || 0, language)
  const [size, name] = unit
  const number = (count / size).toFixed(1).replace(/\.0$/, '')
  return t(`profile.${name}`, { number: inDigits(number, language) })
}
