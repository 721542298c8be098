import type { Rect } from '@/Platform/touch/place.types'
import { placeTray, reactionIndexAt } from './trayRules'

const size = { width: 300, height: 50, gap: 14 }
const button = (x: number, y: number): Rect => ({ x, y, width: 80, height: 44 })

test.each([
  ['over the button', button(155, 600), 390, { x: 45, y: 536 }],
  ['inside the window at its left edge', button(12, 600), 390, { x: 20, y: 536 }],
  ['inside the window at its right edge', button(300, 600), 390, { x: 70, y: 536 }],
  ['below the status bar, with room for a name', button(155, 60), 390, { x: 45, y: 76 }],
  ['smaller in a narrow window', button(12, 600), 280, { x: 20, y: 536, width: 240 }],
])('the tray opens %s', (_, anchor, width, expected) => {
  expect(placeTray(anchor, { width, top: 24 }, size)).toMatchObject(expected)
})

const tray: Rect = { x: 40, y: 500, width: 280, height: 50 }
const start = { x: 60, y: 580 }

test.each([
  ['the first', 45, 520, 0],
  ['the last', 315, 520, 6],
  ['one from below, where the finger does not cover it', 165, 580, 3],
  ['the last when it is a little beside the tray', 330, 520, 6],
  ['none far beside it', 350, 520, null],
  ['none far above it', 165, 440, null],
  ['none when it has gone down', 165, 631, null],
])('a sliding finger points at %s', (_, x, y, slot) => {
  expect(reactionIndexAt(tray, 7, start, { x, y })).toBe(slot)
})
