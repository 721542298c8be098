export interface Size {
  width: number
  height: number
}

/** The size of the photo when scaled down to the limits. Never larger than the photo. */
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

/** Converts a part of the photo from fractions of its sides to whole pixels. */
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
