import type { Finger } from '@/Platform/touch/HoldButton'
import type { Rect } from '@/Platform/touch/place.types'

/** Free space at the sides of the window: the names of the outer reactions are wider than their icons. */
const MARGIN = 20
/** The reaction under the finger rises out of the tray and shows its name above it. */
const RISE = 52
/** A finger covers what it points at, so it may also point from below the tray, or a little beside. */
const BESIDE = 24
const BELOW = 50

interface Room {
  width: number
  /** What the status bar covers. */
  top: number
}

/** Over the button, as near as the window allows. */
export function placeTray(
  button: Rect,
  room: Room,
  size: { width: number; height: number; gap: number },
): Rect {
  const trayWidth = Math.min(size.width, room.width - 2 * MARGIN)
  const x = button.x + (button.width - trayWidth) / 2
  return {
    width: trayWidth,
    height: size.height,
    x: Math.min(room.width - trayWidth - MARGIN, Math.max(MARGIN, x)),
    y: Math.max(room.top + RISE, button.y - size.gap - size.height),
  }
}

export const isOn = (tray: Rect, { x, y }: Finger): boolean =>
  x >= tray.x && x < tray.x + tray.width && y >= tray.y && y < tray.y + tray.height

/** Which of the reactions a sliding finger points at; none when it is too far away. */
export function slotAt(tray: Rect, count: number, start: Finger, { x, y }: Finger): number | null {
  const isNear =
    x > tray.x - BESIDE &&
    x < tray.x + tray.width + BESIDE &&
    y > tray.y - RISE &&
    y <= start.y + BELOW
  if (!isNear) return null
  const slot = Math.floor(((x - tray.x) / tray.width) * count)
  return Math.min(count - 1, Math.max(0, slot))
}
