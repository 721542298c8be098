import type { Size } from './photoSize'

/** The sticker's centre, in points from the centre of the photo. `angle`: in radians. */
export interface StickerPlacement {
  x: number
  y: number
  side: number
  angle: number
}

const MIN_SIDE = 32

export function resizeSticker(
  placement: StickerPlacement,
  factor: number,
  maxSide: number,
): StickerPlacement {
  'worklet'
  return { ...placement, side: Math.min(maxSide, Math.max(MIN_SIDE, placement.side * factor)) }
}

/** Scales and rotates the sticker around its centre as a corner is dragged. */
export function dragCorner(
  placement: StickerPlacement,
  from: { x: number; y: number },
  to: { x: number; y: number },
  maxSide: number,
): StickerPlacement {
  'worklet'
  const before = { x: from.x - placement.x, y: from.y - placement.y }
  const after = { x: to.x - placement.x, y: to.y - placement.y }
  const factor = Math.hypot(after.x, after.y) / Math.max(1, Math.hypot(before.x, before.y))
  const rotation = Math.atan2(after.y, after.x) - Math.atan2(before.y, before.x)
  return resizeSticker({ ...placement, angle: placement.angle + rotation }, factor, maxSide)
}

/** Moves a sticker. Its centre stays on the photo, so that the user can grab it again. */
export function moveSticker(
  placement: StickerPlacement,
  dx: number,
  dy: number,
  photo: Size,
): StickerPlacement {
  'worklet'
  const clampToHalf = (value: number, length: number) =>
    Math.min(length / 2, Math.max(-length / 2, value))
  return {
    ...placement,
    x: clampToHalf(placement.x + dx, photo.width),
    y: clampToHalf(placement.y + dy, photo.height),
  }
}

/** Converts a placement on the shown photo to pixels from the top left corner of the full photo. */
export function scaleToFullSize(
  placement: StickerPlacement,
  shownSize: Size,
  fullSize: Size,
): StickerPlacement {
  const scale = fullSize.width / shownSize.width
  return {
    x: fullSize.width / 2 + placement.x * scale,
    y: fullSize.height / 2 + placement.y * scale,
    side: placement.side * scale,
    angle: placement.angle,
  }
}
