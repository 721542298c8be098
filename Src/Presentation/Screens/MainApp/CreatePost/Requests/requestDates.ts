import type { PostCategoryMetadata } from '@/Services/Posts/reading/requestDetails'

const two = (part: number) => String(part).padStart(2, '0')

/** YYYY-MM-DD of the phone's own day. */
export const dayOf = (date: Date): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`

/** HH:MM */
export const timeOf = (date: Date): string => `${two(date.getHours())}:${two(date.getMinutes())}`

export function combineLocalDateAndTime(day = '', time = '00:00'): Date | undefined {
  const [year, month, date] = day.split('-').map(Number)
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return year && month && date ? new Date(year, month - 1, date, hours, minutes) : undefined
}

const AHEAD_MS = 60 * 60_000

/** An offer stands for an hour unless the person says otherwise. */
export function defaultUntil(now = Date.now()) {
  const end = new Date(now + AHEAD_MS)
  return { availableDate: dayOf(end), availableTime: timeOf(end) } satisfies PostCategoryMetadata
}
