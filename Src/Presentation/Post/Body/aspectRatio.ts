const WIDEST = 16 / 9
const TALLEST = 0.8

export const isLength = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0

/** Width over height, within what a card shows without cropping a lot. */
export const normalizeFeedAspectRatio = (ratio: unknown): number =>
  isLength(ratio) ? Math.min(WIDEST, Math.max(TALLEST, ratio)) : WIDEST
