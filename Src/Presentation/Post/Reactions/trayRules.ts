import type { Finger } from '@/Platform/touch/HoldButton'
import type { Rect } from '@/Platform/touch/place.types'

/**
 * Free space at the sides of the window: the names of the outer reactions are wider than their
 * icons.
 */
const SIDE_MARGIN = 20
/** Space above the tray: the reaction under the finger rises there and shows its name. */
const SPACE_ABOVE = 52
/**
 * A finger that slides this far beside the tray, or this far below where the finger started, still
 * points at a reaction, so it need not cover the icons.
 */
const SIDE_TOLERANCE = 24
const LOWER_TOLERANCE = 50

interface WindowArea {
  width: number
  /** The height of the status bar. */
  top: number
}

/** The position of the tray: centred above the button, but inside the window. */
export function placeTray(
  button: Rect,
  area: WindowArea,
  size: { width: number; height: number; gap: number },
): Rect {
  const trayWidth = Math.min(size.width, area.width - 2 * SIDE_MARGIN)
  const x = button.x + (button.width - trayWidth) / 2
  return {
    width: trayWidth,
    height: size.height,
    x: Math.min(area.width - trayWidth - SIDE_MARGIN, Math.max(SIDE_MARGIN, x)),
    y: Math.max(area.top + SPACE_ABOVE, button.y - size.gap - size.height),
  }
}

export const isInside = (tray: Rect, { x, y }: Finger): boolean =>
  x >= tray.x && x < tray.x + tray.width && y >= tray.y && y < tray.y + tray.height

/** The index of the reaction that a sliding finger points at; `null` if it is too far away. */
export function reactionIndexAt(
  tray: Rect,
  count: number,
  start: Finger,
  { x, y }: Finger,
): number | null {
  const isNear =
    x > tray.x - SIDE_TOLERANCE &&
    x < tray.x + tray.width + SIDE_TOLERANCE &&
    y > tray.y - SPACE_ABOVE &&
    y <= start.y + LOWER_TOLERANCE
  if (!isNear) return null
  const index = Math.floor(((x - tray.x) / tray.width) * count)
  return Math.min(count - 1, Math.max(0, index))
}
