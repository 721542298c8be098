export interface Size {
  width: number
  height: number
}

/** The largest size within the limits, never larger than it is. */
export function sizeWithin(
  photo: Size,
  maxWidth: number,
  maxHeight = Number.POSITIVE_INFINITY,
): Size {
  const scale = Math.min(1, maxWidth / photo.width, maxHeight / photo.height)
  return {
    width: Math.max(1, Math.round(photo.width * scale)),
    height: Math.max(1, Math.round(photo.height * scale)),
  }
}

/** Whole pixels, inside the photo, of a part given in shares of its sides. */
export function partInPixels(
  { x, y, width, height }: Size & { x: number; y: number },
  photo: Size,
) {
  const left = Math.min(photo.width - 1, Math.max(0, Math.round(x * photo.width)))
  const top = Math.min(photo.height - 1, Math.max(0, Math.round(y * photo.height)))
  return {
    x: left,
    y: top,
    width: Math.min(photo.width - left, Math.max(1, Math.round(width * photo.width))),
    height: Math.min(photo.height - top, Math.max(1, Math.round(height * photo.height))),
  }
}
