import { DHAKA_AHEAD_MS, serverNow } from '@/Core/Network'

/**
 * A day of a campaign is a text, "2027-03-05T12:00:00.000Z": its first ten letters count, whatever
 * the clock of the phone says. Campaigns run by the days of Dhaka.
 */
const DAY_MS = 86_400_000

const asDay = (time: number) => `${new Date(time).toISOString().slice(0, 10)}T12:00:00.000Z`

export const today = (now = serverNow()): string => asDay(now + DHAKA_AHEAD_MS)

/** The day that a text names; the other one when it names none. */
export function dayIn(text: unknown, otherwise: string): string {
  const time = typeof text === 'string' ? Date.parse(text.slice(0, 10)) : Number.NaN
  return Number.isNaN(time) ? otherwise : asDay(time)
}

export const addDays = (day: string, count: number): string =>
  asDay(Date.parse(day) + count * DAY_MS)

/** Both included; 1 when the end comes first. */
export const daysFromTo = (start: string, end: string): number =>
  Math.max(1, Math.round((Date.parse(end) - Date.parse(start)) / DAY_MS) + 1)

export const startOfDay = (day: string) => Date.parse(day.slice(0, 10)) - DHAKA_AHEAD_MS
export const endOfDay = (day: string): number => startOfDay(day) + DAY_MS

/** For the calendar and for texts, which know the days of the phone. */
export function dateOfDay(day: string): Date {
  const [year = 0, month = 1, date = 1] = day.slice(0, 10).split('-').map(Number)
  return new Date(year, month - 1, date)
}

export const dayOfDate = (date: Date): string =>
  asDay(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()))

/**
 * A start from today on, and an end that lies within the durations allowed. `begun`: when the
 * campaign has started already, which nobody can change.
 */
export function clampCampaignDates(
  start: string,
  end: string,
  limits: { minimumDurationDays: number; maximumDurationDays: number },
  begun?: string,
  now = today(),
): { startDate: string; endDate: string } {
  const startDate = begun ?? later(start, now)
  const first = later(addDays(startDate, limits.minimumDurationDays - 1), now)
  const last = addDays(startDate, limits.maximumDurationDays - 1)
  return { startDate, endDate: later(end > last ? last : end, first) }
}

export const later = (one: string, other: string) => (one > other ? one : other)
