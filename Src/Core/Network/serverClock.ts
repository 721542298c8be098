/** Shorter differences come from the way of a reply, not from the clock. */
const SMALLEST_MS = 5000

let aheadMs = 0

/** Each reply tells the server's time; clocks of phones can be hours off. */
export function noteServerTime(date: string | undefined): void {
  const told = Date.parse(date ?? '')
  if (Number.isNaN(told)) return
  const difference = told - Date.now()
  aheadMs = Math.abs(difference) < SMALLEST_MS ? 0 : difference
}

/** For what the server allows or ends at a certain time. */
export const serverNow = (): number => Date.now() + aheadMs
