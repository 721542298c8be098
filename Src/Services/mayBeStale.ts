/**
 * Whether the server's lists and records may not know yet what it answered at that time, by the phone's
 * clock. What is from the future was answered before the clock was set back: nobody waits for it to come round.
 */
export function mayBeStale(answeredAt: number, longestMs = 60_000): boolean {
  const age = Date.now() - answeredAt
  return age >= 0 && age < longestMs
}
