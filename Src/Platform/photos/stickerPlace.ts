import type { Size } from './photoSize'

/** The sticker's centre, in points from the centre of the photo. `angle`: in radians. */
export interface StickerPlace {
  x: number
  y: number
  side: number
  angle: number
}

const LEAST_SIDE = 32

export function resized(place: StickerPlace, by: number, most: number): StickerPlace {
  'worklet'
  return { ...place, side: Math.min(most, Math.max(LEAST_SIDE, place.side * by)) }
}

/** Scales and rotates the sticker around its centre as a corner is dragged. */
export function pulled(
  place: StickerPlace,
  from: { x: number; y: number },
  to: { x: number; y: number },
  most: number,
): StickerPlace {
  'worklet'
  const before = { x: from.x - place.x, y: from.y - place.y }
  const after = { x: to.x - place.x, y: to.y - place.y }
  const grown = Math.hypot(after.x, after.y) / Math.max(1, Math.hypot(before.x, before.y))
  const turned = Math.atan2(after.y, after.x) - Math.atan2(before.y, before.x)
  return resized({ ...place, angle: place.angle + turned }, grown, most)
}

/** Moves a sticker. Its centre stays on the photo, so that the user can grab it again. */
export function shifted(place: StickerPlace, x: number, y: number, photo: Size): StickerPlace {
  'worklet'
  const within = (value: number, room: number) => Math.min(room / 2, Math.max(-room / 2, value))
  return {
    ...place,
    x: within(place.x + x, photo.width),
    y: within(place.y + y, photo.height),
  }
}

/** Converts a place on the shown photo to pixels from the top left corner of the full photo. */
export function inFullSize(place: StickerPlace, shown: Size, full: Size): StickerPlace {
  const scale = full.width / shown.width
  return {
    x: full.width / 2 + place.x * scale,
    y: full.height / 2 + place.y * scale,
    side: place.side * scale,
    angle: place.angle,
  }
}
