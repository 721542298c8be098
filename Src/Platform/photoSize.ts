interface Size {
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
