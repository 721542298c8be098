const MAX_RATIO = 16 / 9
const MIN_RATIO = 0.8

export const isPositive = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0

/** Limits an aspect ratio (width / height) to what fits in a card; 16:9 if it is invalid. */
export const normalizeFeedAspectRatio = (ratio: unknown): number =>
  isPositive(ratio) ? Math.min(MAX_RATIO, Math.max(MIN_RATIO, ratio)) : MAX_RATIO
