import { formatDigits } from './numbers'
import type { Language } from './translator'

// Not from `Intl`: a phone's JavaScript engine may lack Bengali and some English formats.

export const MONTHS = {
  en: 'January February March April May June July August September October November December'.split(
    ' ',
  ),
  bn: 'জানুয়ারি ফেব্রুয়ারি মার্চ এপ্রিল মে জুন জুলাই আগস্ট সেপ্টেম্বর অক্টোবর নভেম্বর ডিসেম্বর'.split(' '),
}

/** Bengali times name the part of the day: [first hour, name]. */
const PARTS_OF_DAY = [
  [20, 'রাত'],
  [18, 'সন্ধ্যা'],
  [15, 'বিকেল'],
  [12, 'দুপুর'],
  [6, 'সকাল'],
  [4, 'ভোর'],
  [0, 'রাত'],
] as const

/** "March 5, 2001" */
export function dayText(date: Date, language: Language): string {
  const [day, year] = [date.getDate(), date.getFullYear()]
  const month = MONTHS[language][date.getMonth()]
  return language === 'bn'
    ? formatDigits(`${day} ${month} ${year}`, 'bn')
    : `${month} ${day}, ${year}`
}

/** "Mar 5, 2001". Bengali has no short months. */
export const shortDayText = (date: Date, language: Language): string =>
  dayText(date, language).replace(/^([A-Z][a-z]{2})[a-z]*/, '$1')

const WEEKDAYS = {
  en: ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'],
  bn: ['রবি', 'সোম', 'মঙ্গল', 'বুধ', 'বৃহস্পতি', 'শুক্র', 'শনি'],
}

export const shortWeekday = (date: Date, language: Language): string =>
  WEEKDAYS[language][date.getDay()] ?? ''

export const isSameDay = (a: Date, b: Date): boolean =>
  a.getDate() === b.getDate() &&
  a.getMonth() === b.getMonth() &&
  a.getFullYear() === b.getFullYear()

/** "9:30 AM" */
export function clockText(date: Date, language: Language): string {
  const hour = date.getHours()
  const time = `${hour % 12 || 12}:${String(date.getMinutes()).padStart(2, '0')}`
  if (language === 'en') return `${time} ${hour < 12 ? 'AM' : 'PM'}`
  const dayPart = PARTS_OF_DAY.find(([from]) => hour >= from)?.[1]
  return `${dayPart} ${formatDigits(time, 'bn')}`
}

/** "Mar 5, 2001, 9:30 AM". Bengali has no short months: it leaves out the current year instead. */
export function dateTimeText(date: Date, language: Language, now = new Date()): string {
  const [day, year] = [date.getDate(), date.getFullYear()]
  const month = MONTHS[language][date.getMonth()]
  const time = clockText(date, language)
  if (language === 'en') return `${shortDayText(date, language)}, ${time}`
  const yearText = year === now.getFullYear() ? '' : ` ${year}`
  return `${formatDigits(`${day} ${month}${yearText}`, 'bn')}, ${time}`
}

/** "Mar 5, 9:30 AM", with the year if it is not the current one. */
export const shortDateTimeText = (date: Date, language: Language, now = new Date()): string =>
  language === 'en' && date.getFullYear() === now.getFullYear()
    ? `${MONTHS.en[date.getMonth()]?.slice(0, 3)} ${date.getDate()}, ${clockText(date, language)}`
    : dateTimeText(date, language, now)
