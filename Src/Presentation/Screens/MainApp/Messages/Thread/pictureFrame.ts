export interface Size {
  width: number
  height: number
}

const MAX_WIDTH = 230
const MAX_HEIGHT = 320
const MIN_SIDE = 140

/** The frame of a photo whose own size is not known yet. */
export const DEFAULT_FRAME: Size = { width: MAX_WIDTH, height: 220 }

/** The frame of a photo: scaled down to fit the bubble, but never too small to press. */
export function pictureFrame({ width, height }: Size): Size {
  if (!(width > 0 && height > 0)) return DEFAULT_FRAME
  const scale = Math.min(MAX_WIDTH / width, MAX_HEIGHT / height, 1)
  return {
    width: Math.max(MIN_SIDE, Math.round(width * scale)),
    height: Math.max(MIN_SIDE, Math.round(height * scale)),
  }
}
