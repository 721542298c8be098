import type { RefObject } from 'react'
import type { Size } from './photoSize'

export interface Box extends Size {
  x: number
  y: number
}

/**
 * Props of both kinds of crop frame. `space`: what photo and frame have to fit into. `selection`:
 * set by the frame, returns the selected part of the photo.
 */
export interface CropFrameProps {
  url: string
  photo: Size
  space: Size
  selection: RefObject<(() => Box) | null>
}

/** Where a photo lies behind a fixed frame: `x` and `y` are the distance between their centres. */
export interface PhotoPlacement {
  zoom: number
  x: number
  y: number
}

const MAX_ZOOM = 6
const MIN_SIDE = 72

export function clamp(value: number, min: number, max: number): number {
  'worklet'
  return Math.min(max, Math.max(min, value))
}

/** The largest size of the same proportions that fits into the space. */
export function sizeToFit(shape: Size, space: Size): Size {
  const scale = Math.min(space.width / shape.width, space.height / shape.height)
  return { width: shape.width * scale, height: shape.height * scale }
}

/** The smallest size of the same proportions that covers the whole frame. */
export function sizeToCover(shape: Size, frame: Size): Size {
  const scale = Math.max(frame.width / shape.width, frame.height / shape.height)
  return { width: shape.width * scale, height: shape.height * scale }
}

/**
 * Moves and zooms the photo as far as it still covers the frame. `change`: by how much to move it,
 * and the factor to zoom by. `photo`: its size at zoom 1.
 */
export function movePhoto(
  placement: PhotoPlacement,
  change: Partial<PhotoPlacement>,
  photo: Size,
  frame: Size,
) {
  'worklet'
  const zoom = clamp(placement.zoom * (change.zoom ?? 1), 1, MAX_ZOOM)
  const maxX = Math.max(0, photo.width * zoom - frame.width) / 2
  const maxY = Math.max(0, photo.height * zoom - frame.height) / 2
  return {
    zoom,
    x: clamp(placement.x + (change.x ?? 0), -maxX, maxX),
    y: clamp(placement.y + (change.y ?? 0), -maxY, maxY),
  }
}

/** Zooms around the point `x`, `y`, measured from the frame's centre. */
export function zoomAround(
  placement: PhotoPlacement,
  change: { zoom: number; x: number; y: number },
  photo: Size,
  frame: Size,
) {
  'worklet'
  const factor = clamp(placement.zoom * change.zoom, 1, MAX_ZOOM) / placement.zoom
  const x = (change.x - placement.x) * (1 - factor)
  const y = (change.y - placement.y) * (1 - factor)
  return movePhoto(placement, { zoom: factor, x, y }, photo, frame)
}

/** The part of the photo inside the frame, in fractions of the photo's width and height. */
export function selectedPart(placement: PhotoPlacement, photo: Size, frame: Size): Box {
  const width = photo.width * placement.zoom
  const height = photo.height * placement.zoom
  return {
    x: ((width - frame.width) / 2 - placement.x) / width,
    y: ((height - frame.height) / 2 - placement.y) / height,
    width: frame.width / width,
    height: frame.height / height,
  }
}

/** Which sides of a frame a finger holds: -1 left or top, 1 right or bottom, 0 neither. */
export interface Grip {
  x: -1 | 0 | 1
  y: -1 | 0 | 1
}

export function findGrip(frame: Box, x: number, y: number): Grip {
  'worklet'
  // An edge's touch area is at most a third of the frame, so that a small frame can still be moved.
  const findSide = (offset: number, length: number) => {
    const margin = Math.min(28, length / 3)
    return offset < margin ? -1 : offset > length - margin ? 1 : 0
  }
  return { x: findSide(x - frame.x, frame.width), y: findSide(y - frame.y, frame.height) }
}

function dragAxis(start: number, length: number, side: number, distance: number, space: number) {
  'worklet'
  if (side === 0) return { start: clamp(start + distance, 0, space - length), length }
  const minLength = Math.min(MIN_SIDE, space)
  if (side > 0) return { start, length: clamp(length + distance, minLength, space - start) }
  const end = start + length
  const newStart = clamp(start + distance, 0, end - minLength)
  return { start: newStart, length: end - newStart }
}

/** Moves the sides that are held, or the whole frame if none is. */
export function dragFrame(frame: Box, grip: Grip, dx: number, dy: number, space: Size): Box {
  'worklet'
  const movesFrame = grip.x === 0 && grip.y === 0
  const horizontal =
    movesFrame || grip.x !== 0 ? dragAxis(frame.x, frame.width, grip.x, dx, space.width) : null
  const vertical =
    movesFrame || grip.y !== 0 ? dragAxis(frame.y, frame.height, grip.y, dy, space.height) : null
  return {
    x: horizontal?.start ?? frame.x,
    width: horizontal?.length ?? frame.width,
    y: vertical?.start ?? frame.y,
    height: vertical?.length ?? frame.height,
  }
}
