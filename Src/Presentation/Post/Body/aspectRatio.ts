const WIDEST = 16 / 9
const TALLEST = 0.8

export const isLength = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0

/** Limits an aspect ratio (width / height) to what fits in a card; 16:9 if it is invalid. */
export const normalizeFeedAspectRatio = (ratio: unknown): number =>
  isLength(ratio) ? Math.min(WIDEST, Math.max(TALLEST, ratio)) : WIDEST
