import type { Lookup } from '@/Presentation/Translations/keys'
import { groupedNumber, inDigits } from '@/Presentation/Translations/numbers'
import { type Language, useTranslation } from '@/Presentation/Translations/translator'

type Texts = Lookup<'homeScreen'>

const decimals = (value: number, count: number, language: Language) =>
  inDigits(value.toFixed(count), language)

/** "1.0K", "2.5M". */
function inUnits(value: number, language: Language, t: Texts): string | undefined {
  if (value < 1000) return undefined
  const isMillions = value >= 1_000_000
  const number = decimals(value / (isMillions ? 1_000_000 : 1000), 1, language)
  return t(isMillions ? 'postAnalytics.millions' : 'postAnalytics.thousands', { number })
}

/** Only shortens a sum: nothing is converted, whatever the name says. */
export const paisaToBdt = (amount: number, language: Language, t: Texts): string =>
  inUnits(amount, language, t) ?? decimals(amount, 2, language)

/** How the screens of creators write figures. What the server did not name is unknown, never 0. */
export function useEarned() {
  const { t, language } = useTranslation()
  const unlessUnknown = (write: (value: number) => string) => (value?: number) =>
    value === undefined ? t('creator.unknown') : write(value)
  return {
    /** "$12.50", "$1.2K". */
    sum: unlessUnknown((amount) => `$${paisaToBdt(amount, language, t)}`),
    /** "$0.05", never shortened. */
    rate: unlessUnknown((amount) => `$${decimals(amount, 2, language)}`),
    /** "999", "1.0K". */
    count: unlessUnknown((value) => inUnits(value, language, t) ?? groupedNumber(value, language)),
    /** "1,234". */
    whole: unlessUnknown((value) => groupedNumber(value, language)),
    /** "1.5", for how much more watched views are worth. */
    multiplier: unlessUnknown((value) => decimals(value, 1, language)),
    /** "82", of a hundred. */
    percent: unlessUnknown((value) => decimals(value, 0, language)),
  }
}
