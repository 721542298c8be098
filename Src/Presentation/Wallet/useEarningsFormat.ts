import { formatDigits, groupedNumber, shortFigure } from '@/Presentation/Translations/numbers'
import { type Language, useTranslation } from '@/Presentation/Translations/translator'

const formatDecimals = (value: number, count: number, language: Language) =>
  formatDigits(value.toFixed(count), language)

/** Writes an amount, shortened from 1000 up. */
export const paisaToBdt = (amount: number, language: Language): string =>
  amount < 1000 ? formatDecimals(amount, 2, language) : shortFigure(amount, language)

/** Formats the numbers on the creator screens. Missing values are shown as unknown, never as 0. */
export function useEarningsFormat() {
  const { t, language } = useTranslation()
  const orUnknown = (format: (value: number) => string) => (value?: number) =>
    value === undefined ? t('creator.unknown') : format(value)
  return {
    /** "$12.50", "$1.2K". */
    sum: orUnknown((amount) => `$${paisaToBdt(amount, language)}`),
    /** "$0.05", never shortened. */
    rate: orUnknown((amount) => `$${formatDecimals(amount, 2, language)}`),
    /** "999", "1.0K". */
    count: orUnknown((value) => shortFigure(value, language)),
    /** "1,234". */
    whole: orUnknown((value) => groupedNumber(value, language)),
    /** "1.5": the factor by which the earnings from views grow with the time watched. */
    multiplier: orUnknown((value) => formatDecimals(value, 1, language)),
    /** "82", without the percent sign. */
    percent: orUnknown((value) => formatDecimals(value, 0, language)),
  }
}
