import { toBengaliDigits } from '@/Core/digits'
import type { Language } from './translator'

/** "1:05" */
export function formatDuration(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds))
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}

/** Replaces the digits in a text by those of the language. */
export const formatDigits = (text: string | number, language: Language): string =>
  language === 'bn' ? toBengaliDigits(text) : String(text)

/** "1,234,567", or with `isByLakh` "12,34,567": for Bengali, and for amounts in taka. */
export function groupDigits(
  value: number,
  language: Language,
  isByLakh = language === 'bn',
): string {
  const [whole = '0', decimals] = String(Number.isFinite(value) ? value : 0).split('.')
  const groups = isByLakh ? /(\d)(?=(\d\d)*\d{3}$)/g : /(\d)(?=(\d{3})+$)/g
  const grouped = whole.replace(groups, '$1,')
  return formatDigits(decimals ? `${grouped}.${decimals}` : grouped, language)
}

const BENGALI_UNITS = [
  [10_000_000, 'কোটি'],
  [100_000, 'লাখ'],
  [1000, 'হাজার'],
] as const

/** "৯৯৯", "১.৫ হাজার", "২ লাখ", "১০ কোটি": no decimal from 10 up, or if it is 0. */
function shortBengaliCount(count: number): string {
  const unit = BENGALI_UNITS.find(([size]) => count >= size)
  if (!unit) return toBengaliDigits(Math.floor(count) || 0)
  const [size, name] = unit
  // Rounded down: 99,999 is not a lakh yet.
  const inUnits = Math.floor((count / size) * 10) / 10
  return `${toBengaliDigits(inUnits < 10 ? inUnits : Math.floor(inUnits))} ${name}`
}

const UNITS = [
  [1_000_000, 'M'],
  [1000, 'K'],
] as const

/** Shortens a large count, as to "1.5K". `format` writes the number before an English unit. */
function shorten(
  count: number,
  language: Language,
  format: (inUnits: number) => string,
  units: readonly (readonly [number, string])[] = UNITS,
): string {
  if (language === 'bn') return shortBengaliCount(count)
  const unit = units.find(([size]) => count >= size)
  return unit ? format(count / unit[0]) + unit[1] : String(count)
}

/** For statistics and earnings of the user's posts and promotions: "999", "1.5K", "2.0M". */
export const formatStatistic = (count: number, language: Language): string =>
  shorten(count, language, (inUnits) => inUnits.toFixed(1))

/** For numbers of people: "999", "1.5K", "2M", "1B". */
export const shortCount = (count: number, language: Language): string =>
  shorten(Math.floor(count) || 0, language, (inUnits) => inUnits.toFixed(1).replace(/\.0$/, ''), [
    [1_000_000_000, 'B'],
    ...UNITS,
  ])

/** For counts on posts, videos and sounds: "999", "1.5k", "12k", "2.5m". */
export const compactCount = (count: number, language: Language): string =>
  shorten(count, language, (inUnits) =>
    inUnits < 10 ? inUnits.toFixed(1).replace('.0', '') : String(Math.floor(inUnits)),
  ).toLowerCase()

/** For the number of search results: "999", "1.0K", "13K", "2.5M". */
export const formatSearchCount = (count: number, language: Language): string =>
  shorten(count, language, (inUnits) => inUnits.toFixed(inUnits < 10 ? 1 : 0))

/** Symbols by currency code. An empty code (unknown currency) has none. */
const SIGNS: Record<string, string> = { USD: '$', BDT: '৳', '': '' }

/** The text before an amount: the currency's symbol, or else its code. */
export const currencySign = (code: string): string => SIGNS[code] ?? `${code} `

/**
 * "$12.50", or "৳2,254" without decimals. Other currencies are written with their code: "EUR
 * 12.50".
 */
export function moneyText(
  amount: number,
  currency: string,
  language: Language,
  decimals = 2,
): string {
  const value = Number.isFinite(amount) ? amount : 0
  const [whole, cents] = Math.abs(value).toFixed(decimals).split('.')
  const number = groupDigits(Number(whole), language, currency === 'BDT' || language === 'bn')
  const sign = `${value < 0 ? '-' : ''}${currencySign(currency)}`
  return `${sign}${number}${cents ? `.${formatDigits(cents, language)}` : ''}`
}
