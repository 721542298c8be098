/** Seconds before a recording begins. */
export const COUNTDOWNS = [0, 3, 5, 10] as const
export const SPEEDS = [0.5, 1, 2] as const
/** Seconds that a recording may last. */
export const LENGTHS = [15, 30, 60, 90, 120, 180] as const

export const MOST_BYTES = 1024 ** 3
export const MOST_SEC = 900
