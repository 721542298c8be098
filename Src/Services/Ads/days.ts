import { DHAKA_OFFSET_MS, serverNow } from '@/Core/Network'

const DAY_MS = 86_400_000

/**
 * Campaigns store a day as a string such as "2027-03-05T12:00:00.000Z". Only its date counts: it
 * means that day in Dhaka, whatever the time zone of the phone.
 */
const toDay = (time: number) => `${new Date(time).toISOString().slice(0, 10)}T12:00:00.000Z`

export const today = (now = serverNow()): string => toDay(now + DHAKA_OFFSET_MS)

/** The day with which a text begins; `fallback` if it does not begin with a date. */
export function parseDay(text: unknown, fallback: string): string {
  const time = typeof text === 'string' ? Date.parse(text.slice(0, 10)) : Number.NaN
  return Number.isNaN(time) ? fallback : toDay(time)
}

export const addDays = (day: string, count: number): string =>
  toDay(Date.parse(day) + count * DAY_MS)

/** The number of days from start to end, both included; 1 if the end is before the start. */
export const countDays = (start: string, end: string): number =>
  Math.max(1, Math.round((Date.parse(end) - Date.parse(start)) / DAY_MS) + 1)

export const startOfDay = (day: string) => Date.parse(day.slice(0, 10)) - DHAKA_OFFSET_MS
export const endOfDay = (day: string): number => startOfDay(day) + DAY_MS

/** The same date in the phone's time zone, for the date picker and for texts. */
export function dayToDate(day: string): Date {
  const [year = 0, month = 1, date = 1] = day.slice(0, 10).split('-').map(Number)
  return new Date(year, month - 1, date)
}

export const dateToDay = (date: Date): string =>
  toDay(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()))

/**
 * Moves past days to today and keeps the duration within the limits. `fixedStart`: the start of
 * a campaign that has begun, which cannot be changed.
 */
export function clampCampaignDates(
  start: string,
  end: string,
  limits: { minimumDurationDays: number; maximumDurationDays: number },
  fixedStart?: string,
  now = today(),
): { startDate: string; endDate: string } {
  const startDate = fixedStart ?? laterDay(start, now)
  const minEnd = laterDay(addDays(startDate, limits.minimumDurationDays - 1), now)
  const maxEnd = addDays(startDate, limits.maximumDurationDays - 1)
  return { startDate, endDate: laterDay(end > maxEnd ? maxEnd : end, minEnd) }
}

export const laterDay = (a: string, b: string) => (a > b ? a : b)
