import { groupedNumber, inDigits, shortFigure } from '@/Presentation/Translations/numbers'
import { type Language, useTranslation } from '@/Presentation/Translations/translator'

const decimals = (value: number, count: number, language: Language) =>
  inDigits(value.toFixed(count), language)

/** Writes an amount, shortened from 1000 up. Despite the name, it converts nothing. */
export const paisaToBdt = (amount: number, language: Language): string =>
  amount < 1000 ? decimals(amount, 2, language) : shortFigure(amount, language)

/** Formats the numbers on the creator screens. Missing values are shown as unknown, never as 0. */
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
    /** "1.5": the factor by which the earnings from views grow with the time watched. */
    multiplier: unlessUnknown((value) => decimals(value, 1, language)),
    /** "82", without the percent sign. */
    percent: unlessUnknown((value) => decimals(value, 0, language)),
  }
}
