/** The length assumed for a video that is shorter or whose length is unknown. */
const MIN_SEC = 0.1

/** Where on a bar of this width a finger is, from 0 to 1. */
export function progressAt(x: number, width: number): number {
  'worklet'
  return width > 0 ? Math.min(1, Math.max(0, x / width)) : 0
}

/** The left edge of a thumb or preview that is centred on `progress` but stays within the bar. */
export function leftEdgeOf(size: number, progress: number, width: number): number {
  'worklet'
  return Math.min(Math.max(0, progress * width - size / 2), Math.max(0, width - size))
}

export const secondsAt = (progress: number, durationSec: number): number =>
  progress * Math.max(durationSec, MIN_SEC)

export const progressOf = (positionSec: number, durationSec: number): number =>
  progressAt(positionSec, Math.max(durationSec, MIN_SEC))
