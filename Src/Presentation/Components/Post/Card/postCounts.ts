import type { Lookup } from '@/Presentation/Translations/keys'
import { inDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

/** "999", "1.5k", "12k", "2.5m": a decimal only while it says something. */
export function compactCount(count: number, language: Language, t: Lookup<'homeScreen'>): string {
  if (count < 1000) return inDigits(count, language)
  const inUnits = count / (count < 1_000_000 ? 1000 : 1_000_000)
  const short = inUnits < 10 ? inUnits.toFixed(1).replace('.0', '') : Math.floor(inUnits)
  const number = inDigits(short, language)
  return t(count < 1_000_000 ? 'postCard.thousands' : 'postCard.millions', { number })
}
