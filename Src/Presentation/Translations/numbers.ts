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
export function shortBengaliCount(count: number): string {
  const unit = BENGALI_UNITS.find(([size]) => count >= size)
  if (!unit) return inBengaliDigits(Math.floor(count) || 0)
  const [size, name] = unit
  // Cut, not rounded: 99,999 is no lakh yet.
  const inUnits = Math.floor((count / size) * 10) / 10
  return `${inBengaliDigits(inUnits < 10 ? inUnits : Math.floor(inUnits))} ${name}`
}

/** "999", "1.5K", "2.0M". */
export function shortFigure(count: number, language: Language): string {
  if (language === 'bn') return shortBengaliCount(count)
  if (count < 1000) return String(count)
  const isMillions = count >= 1_000_000
  return `${(count / (isMillions ? 1_000_000 : 1000)).toFixed(1)}${isMillions ? 'M' : 'K'}`
}

const SIGNS: Record<string, string> = { USD: '$', BDT: '৳' }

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
