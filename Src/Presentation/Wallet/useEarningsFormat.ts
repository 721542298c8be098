import { formatDigits, formatStatistic, groupDigits } from '@/Presentation/Translations/numbers'
import { type Language, useTranslation } from '@/Presentation/Translations/translator'

const formatDecimals = (value: number, count: number, language: Language) =>
  formatDigits(value.toFixed(count), language)

/** Writes an amount, shortened from 1000 up. */
export const paisaToBdt = (amount: number, language: Language): string =>
  amount < 1000 ? formatDecimals(amount, 2, language) : formatStatistic(amount, language)

/** Formats the numbers on the creator screens. Missing values are shown as unknown, never as 0. */
export function useEarningsFormat() {
  const { t, language } = useTranslation()
  const orUnknown = (format: (value: number) => string) => (value?: number) =>
    value === undefined ? t('creator.unknown') : format(value)
  return {
    /** "$12.50", "$1.2K". Despite its name, `paisaToBdt` converts nothing. */
    formatMoney: orUnknown((amount) => `$${paisaToBdt(amount, language)}`),
    /** "$0.05", never shortened. */
    formatRate: orUnknown((amount) => `$${formatDecimals(amount, 2, language)}`),
    /** "999", "1.0K". */
    formatCount: orUnknown((value) => formatStatistic(value, language)),
    /** "1,234". */
    formatFullNumber: orUnknown((value) => groupDigits(value, language)),
    /** "1.5": the factor by which the earnings from views grow with the time watched. */
    formatMultiplier: orUnknown((value) => formatDecimals(value, 1, language)),
    /** "82", without the percent sign. */
    formatPercent: orUnknown((value) => formatDecimals(value, 0, language)),
  }
}
