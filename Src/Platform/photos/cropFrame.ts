import type { RefObject } from 'react'
import type { Size } from './photoSize'

export interface Box extends Size {
  x: number
  y: number
}

/**
 * Props of both kinds of crop frame. `room`: the space for photo and frame. `part`: set by the
 * frame, returns the selected part of the photo.
 */
export interface CropFrameProps {
  address: string
  photo: Size
  room: Size
  part: RefObject<(() => Box) | null>
}

/** Where a photo lies behind a fixed frame: `x` and `y` are the distance between their centres. */
export interface PhotoPlace {
  zoom: number
  x: number
  y: number
}

const MOST_ZOOM = 6
const LEAST_SIDE = 72

export function limit(value: number, least: number, most: number): number {
  'worklet'
  return Math.min(most, Math.max(least, value))
}

/** The largest size of the same proportions that fits into the room. */
export function fitted(shape: Size, room: Size): Size {
  const scale = Math.min(room.width / shape.width, room.height / shape.height)
  return { width: shape.width * scale, height: shape.height * scale }
}

/** The smallest size of the same proportions that covers the whole frame. */
export function filling(shape: Size, frame: Size): Size {
  const scale = Math.max(frame.width / shape.width, frame.height / shape.height)
  return { width: shape.width * scale, height: shape.height * scale }
}

/** Moves and zooms the photo as far as it still covers the frame. `photo`: its size at zoom 1. */
export function moved(place: PhotoPlace, by: Partial<PhotoPlace>, photo: Size, frame: Size) {
  'worklet'
  const zoom = limit(place.zoom * (by.zoom ?? 1), 1, MOST_ZOOM)
  const roomX = Math.max(0, photo.width * zoom - frame.width) / 2
  const roomY = Math.max(0, photo.height * zoom - frame.height) / 2
  return {
    zoom,
    x: limit(place.x + (by.x ?? 0), -roomX, roomX),
    y: limit(place.y + (by.y ?? 0), -roomY, roomY),
  }
}

/** Zooms around the point `x`, `y`, measured from the frame's centre. */
export function zoomedAt(
  place: PhotoPlace,
  by: { zoom: number; x: number; y: number },
  photo: Size,
  frame: Size,
) {
  'worklet'
  const grown = limit(place.zoom * by.zoom, 1, MOST_ZOOM) / place.zoom
  const x = (by.x - place.x) * (1 - grown)
  const y = (by.y - place.y) * (1 - grown)
  return moved(place, { zoom: grown, x, y }, photo, frame)
}

/** The part of the photo inside the frame, in fractions of the photo's width and height. */
export function partBelow(place: PhotoPlace, photo: Size, frame: Size): Box {
  const width = photo.width * place.zoom
  const height = photo.height * place.zoom
  return {
    x: ((width - frame.width) / 2 - place.x) / width,
    y: ((height - frame.height) / 2 - place.y) / height,
    width: frame.width / width,
    height: frame.height / height,
  }
}

/** Which sides of a frame a finger holds: -1 left or top, 1 right or bottom, 0 neither. */
export interface Grip {
  x: -1 | 0 | 1
  y: -1 | 0 | 1
}

export function gripAt(frame: Box, x: number, y: number): Grip {
  'worklet'
  // An edge's touch area is at most a third of the frame, so that a small frame can still be moved.
  const side = (at: number, length: number) => {
    const reach = Math.min(28, length / 3)
    return at < reach ? -1 : at > length - reach ? 1 : 0
  }
  return { x: side(x - frame.x, frame.width), y: side(y - frame.y, frame.height) }
}

function pulled(start: number, length: number, side: number, by: number, room: number) {
  'worklet'
  if (side === 0) return { start: limit(start + by, 0, room - length), length }
  const least = Math.min(LEAST_SIDE, room)
  if (side > 0) return { start, length: limit(length + by, least, room - start) }
  const end = start + length
  const from = limit(start + by, 0, end - least)
  return { start: from, length: end - from }
}

/** Moves the sides that are held, or the whole frame if none is. */
export function dragged(frame: Box, grip: Grip, x: number, y: number, room: Size): Box {
  'worklet'
  const whole = grip.x === 0 && grip.y === 0
  const across = whole || grip.x !== 0 ? pulled(frame.x, frame.width, grip.x, x, room.width) : null
  const down = whole || grip.y !== 0 ? pulled(frame.y, frame.height, grip.y, y, room.height) : null
  return {
    x: across?.start ?? frame.x,
    width: across?.length ?? frame.width,
    y: down?.start ?? frame.y,
    height: down?.length ?? frame.height,
  }
}
