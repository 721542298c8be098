export interface Size {
  width: number
  height: number
}

const WIDEST = 230
const TALLEST = 320
const SMALLEST = 140

/** The frame of a photo whose own size is not known yet. */
export const UNKNOWN: Size = { width: WIDEST, height: 220 }

/** The frame of a photo: scaled down to fit the bubble, but never too small to press. */
export function pictureFrame({ width, height }: Size): Size {
  if (!(width > 0 && height > 0)) return UNKNOWN
  const scale = Math.min(WIDEST / width, TALLEST / height, 1)
  return {
    width: Math.max(SMALLEST, Math.round(width * scale)),
    height: Math.max(SMALLEST, Math.round(height * scale)),
  }
}
