/**
 * Whether the server may still send old data after a change that it confirmed at `confirmedAt`, by
 * the phone's clock: its caches lag behind by up to a minute. False for a time in the future: the
 * clock was set back since.
 */
export function serverMayLagBehind(confirmedAt: number, maxLagMs = 60_000): boolean {
  const age = Date.now() - confirmedAt
  return age >= 0 && age < maxLagMs
}
