import type { Lookup } from '@/Presentation/Translations/keys'
import { inDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

/** "999", "1.0K", "13K", "2.5M": a decimal below ten units. */
export function foundCount(count: number, language: Language, t: Lookup<'homeScreen'>): string {
  if (count < 1000) return inDigits(count, language)
  const isMillions = count >= 1_000_000
  const inUnits = count / (isMillions ? 1_000_000 : 1000)
  const number = inDigits(inUnits.toFixed(inUnits < 10 ? 1 : 0), language)
  return t(isMillions ? 'profile.millions' : 'profile.thousands', { number })
}
