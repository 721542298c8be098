import { serverNow } from '@/Core/Network'

import { normalizeBackendTimestamp } from '@/Services/timestamps'

const DAY_MS = 24 * 60 * 60 * 1000

const startOfDay = (time: number) => new Date(time).setHours(0, 0, 0, 0)

/** In how many days a contest ends, 0 being today; `undefined` if its end is unknown. */
export function daysToContestEnd(
  endDate?: string,
  now = serverNow(),
): number | 'ended' | undefined {
  const dateText = endDate?.trim()
  const isWholeDay = dateText?.length === '2026-01-31'.length
  // A date without a time is a whole day in the phone's time zone.
  const end = Date.parse(isWholeDay ? `${dateText}T00:00:00` : normalizeBackendTimestamp(dateText))
  if (Number.isNaN(end)) return undefined
  // Rounded, as a day is an hour shorter or longer when daylight saving time begins or ends.
  const days = Math.round((startOfDay(end) - startOfDay(now)) / DAY_MS)
  return days < 0 || (end <= now && !isWholeDay) ? 'ended' : days
}
