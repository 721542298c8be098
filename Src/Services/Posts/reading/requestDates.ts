import { toDhakaClock } from '@/Core/Network'
import type { PostCategoryMetadata } from './requestDetails'

const pad = (part: number) => String(part).padStart(2, '0')

/** The date as YYYY-MM-DD, in the phone's time zone. */
export const formatDay = (date: Date): string =>
  `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`

/** The time as HH:MM, in the phone's time zone. */
export const formatTime = (date: Date): string =>
  `${pad(date.getHours())}:${pad(date.getMinutes())}`

export function combineLocalDateAndTime(day = '', time = '00:00'): Date | undefined {
  const [year, month, date] = day.split('-').map(Number)
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return year && month && date ? new Date(year, month - 1, date, hours, minutes) : undefined
}

const DEFAULT_DURATION_MS = 60 * 60_000

/** Gives an offer without an end (`availableDate` is `undefined`) a default: an hour from now. */
export function addDefaultEnd(
  offer: PostCategoryMetadata,
  now = toDhakaClock(),
): PostCategoryMetadata {
  if (offer.availableDate !== undefined) return offer
  const end = new Date(now + DEFAULT_DURATION_MS)
  return { ...offer, availableDate: formatDay(end), availableTime: formatTime(end) }
}
