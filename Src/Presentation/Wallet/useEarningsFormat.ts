import { groupedNumber, inDigits, shortFigure } from '@/Presentation/Translations/numbers'
import { type Language, useTranslation } from '@/Presentation/Translations/translator'

const decimals = (value: number, count: number, language: Language) =>
  inDigits(value.toFixed(count), language)

/** Only shortens a sum: nothing is converted, whatever the name says. */
export const paisaToBdt = (amount: number, language: Language): string =>
  amount < 1000 ? decimals(amount, 2, language) : shortFigure(amount, language)

/** How the screens of creators write figures. What the server did not name is unknown, never 0. */
export function useEarningsFormat() {
  const { t, language } = useTranslation()
  const unlessUnknown = (write: (value: number) => string) => (value?: number) =>
    value === undefined ? t('creator.unknown') : write(value)
  return {
    /** "$12.50", "$1.2K". */
    sum: unlessUnknown((amount) => `$${paisaToBdt(amount, language)}`),
    /** "$0.05", never shortened. */
    rate: unlessUnknown((amount) => `$${decimals(amount, 2, language)}`),
    /** "999", "1.0K". */
    count: unlessUnknown((value) => shortFigure(value, language)),
    /** "1,234". */
    whole: unlessUnknown((value) => groupedNumber(value, language)),
    /** "1.5", for how much more watched views are worth. */
    multiplier: unlessUnknown((value) => decimals(value, 1, language)),
    /** "82", of a hundred. */
    percent: unlessUnknown((value) => decimals(value, 0, language)),
  }
}
