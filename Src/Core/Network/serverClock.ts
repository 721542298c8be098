/** Smaller differences from the server's clock are ignored: they may be just network latency. */
const MIN_OFFSET_MS = 5000
/**
 * If the measured difference drops by more than this, the phone's clock was changed: latency is
 * never that long.
 */
const MAX_LATENCY_MS = 60_000

let serverOffsetMs: number | undefined

/**
 * Learns from the date of a response how far the phone's clock is off, which can be hours. Latency
 * makes the measured difference smaller, so the largest one is the most accurate. One that is far
 * smaller means that the phone's clock was changed.
 */
export function updateServerOffset(date: string | undefined): void {
  const offsetMs = Date.parse(date ?? '') - Date.now()
  if (Number.isNaN(offsetMs)) return
  if (
    serverOffsetMs === undefined ||
    offsetMs > serverOffsetMs ||
    offsetMs < serverOffsetMs - MAX_LATENCY_MS
  )
    serverOffsetMs = offsetMs
}

/** The current time by the server's clock, as the phone's may be wrong. */
export function serverNow(): number {
  const now = Date.now()
  return serverOffsetMs === undefined || Math.abs(serverOffsetMs) < MIN_OFFSET_MS
    ? now
    : now + serverOffsetMs
}

/** Bangladesh is six hours ahead of UTC all year: it has no daylight saving time. */
export const DHAKA_OFFSET_MS = 6 * 3_600_000

/**
 * Shifts a time so that a local `Date` shows the clock in Bangladesh, whatever the phone's time
 * zone. For comparing with dates that have no time zone, such as those of blood requests.
 */
export const toDhakaClock = (time = serverNow()): number =>
  Date.parse(new Date(time + DHAKA_OFFSET_MS).toISOString().slice(0, -1))
