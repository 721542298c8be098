import { serverNow } from '@/Core/Network'

import { normalizeBackendTimestamp } from '@/Services/timestamps'

const DAY_MS = 24 * 60 * 60 * 1000

const midnight = (time: number) => new Date(time).setHours(0, 0, 0, 0)

/** How many midnights are left until a contest ends; "ended"; nothing when its end is not known. */
export function contestEnd(endDate?: string, now = serverNow()): number | 'ended' | undefined {
  const day = endDate?.trim()
  const isWholeDay = day?.length === '2026-01-31'.length
  // A day without an hour is one of the phone's own.
  const end = Date.parse(isWholeDay ? `${day}T00:00:00` : normalizeBackendTimestamp(day))
  if (Number.isNaN(end)) return undefined
  // Rounded, since a day is an hour shorter or longer when the clocks change.
  const days = Math.round((midnight(end) - midnight(now)) / DAY_MS)
  return days < 0 || (end <= now && !isWholeDay) ? 'ended' : days
}
