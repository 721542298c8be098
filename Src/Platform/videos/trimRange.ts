export interface TrimRange {
  fromSec: number
  toSec: number
}

interface Limits {
  durationSec: number
  minSec: number
  maxSec: number
}

/** The part selected at first: from the start of the video, with the maximum length. */
export function initialRange({ durationSec, maxSec }: Limits): TrimRange {
  return { fromSec: 0, toSec: Math.min(durationSec, maxSec) }
}

/** Moves one end of the part. The other end follows if the part gets too short or too long. */
export function moveEnd(
  { fromSec, toSec }: TrimRange,
  end: 'from' | 'to',
  sec: number,
  { durationSec, minSec, maxSec }: Limits,
): TrimRange {
  const shortest = Math.min(minSec, durationSec)
  if (end === 'from') {
    const from = Math.min(Math.max(0, sec), durationSec - shortest)
    return { fromSec: from, toSec: Math.min(Math.max(toSec, from + shortest), from + maxSec) }
  }
  const to = Math.max(Math.min(durationSec, sec), shortest)
  return { fromSec: Math.max(Math.min(fromSec, to - shortest), to - maxSec), toSec: to }
}
