import { inBengaliDigits } from '@/Core/digits'
import type { Language } from './translator'

/** "1:05" */
export function clockTime(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds))
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}

/** Writes the digits of a text as the language does. */
export const inDigits = (text: string | number, language: Language): string =>
  language === 'bn' ? inBengaliDigits(text) : String(text)

/** "1,234,567"; by lakh and crore, as Bengali and all amounts in taka: "12,34,567". */
export function groupedNumber(
  value: number,
  language: Language,
  isByLakh = language === 'bn',
): string {
  const [whole = '0', rest] = String(Number.isFinite(value) ? value : 0).split('.')
  const groups = isByLakh ? /(\d)(?=(\d\d)*\d{3}$)/g : /(\d)(?=(\d{3})+$)/g
  const grouped = whole.replace(groups, '$1,')
  return inDigits(rest ? `${grouped}.${rest}` : grouped, language)
}

const BENGALI_UNITS = [
  [10_000_000, 'কোটি'],
  [100_000, 'লাখ'],
  [1000, 'হাজার'],
] as const

/** "৯৯৯", "১.৫ হাজার", "২ লাখ", "১০ কোটি": one decimal while it says something. */
function shortBengaliCount(count: number): string {
  const unit = BENGALI_UNITS.find(([size]) => count >= size)
  if (!unit) return inBengaliDigits(Math.floor(count) || 0)
  const [size, name] = unit
  // Cut, not rounded: 99,999 is no lakh yet.
  const inUnits = Math.floor((count / size) * 10) / 10
  return `${inBengaliDigits(inUnits < 10 ? inUnits : Math.floor(inUnits))} ${name}`
}

const UNITS = [
  [1_000_000, 'M'],
  [1000, 'K'],
] as const

/** Bengali has one way to write large counts, English one for each occasion. */
function inShort(
  count: number,
  language: Language,
  write: (inUnits: number) => string,
  units: readonly (readonly [number, string])[] = UNITS,
): string {
  if (language === 'bn') return shortBengaliCount(count)
  const unit = units.find(([size]) => count >= size)
  return unit ? write(count / unit[0]) + unit[1] : String(count)
}

/** Figures of one's own posts and money: "999", "1.5K", "2.0M". */
export const shortFigure = (count: number, language: Language): string =>
  inShort(count, language, (inUnits) => inUnits.toFixed(1))

/** People and results, with a decimal while it says something: "999", "1.5K", "2M", "1B". */
export const shortCount = (count: number, language: Language): string =>
  inShort(Math.floor(count) || 0, language, (inUnits) => inUnits.toFixed(1).replace(/\.0$/, ''), [
    [1_000_000_000, 'B'],
    ...UNITS,
  ])

/** What stands on a post or video: "999", "1.5k", "12k", "2.5m". */
export const compactCount = (count: number, language: Language): string =>
  inShort(count, language, (inUnits) =>
    inUnits < 10 ? inUnits.toFixed(1).replace('.0', '') : String(Math.floor(inUnits)),
  ).toLowerCase()

/** What a search has found: "999", "1.0K", "13K", "2.5M". */
export const foundCount = (count: number, language: Language): string =>
  inShort(count, language, (inUnits) => inUnits.toFixed(inUnits < 10 ? 1 : 0))

/** An amount whose money nobody knows stands alone. */
const SIGNS: Record<string, string> = { USD: '$', BDT: '৳', '': '' }

/** What stands before an amount. */
export const currencySign = (code: string): string => SIGNS[code] ?? `${code} `

/** "$12.50", "৳2,254". Other currencies stand with their code: "EUR 12.50". */
export function moneyText(
  amount: number,
  currency: string,
  language: Language,
  decimals = 2,
): string {
  const known = Number.isFinite(amount) ? amount : 0
  const [whole, cents] = Math.abs(known).toFixed(decimals).split('.')
  const number = groupedNumber(Number(whole), language, currency === 'BDT' || language === 'bn')
  const sign = `${known < 0 ? '-' : ''}${currencySign(currency)}`
  return `${sign}${number}${cents ? `.${inDigits(cents, language)}` : ''}`
}
