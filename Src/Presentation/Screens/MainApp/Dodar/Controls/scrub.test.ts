import { formatDuration } from '@/Presentation/Translations/numbers'
import { leftEdgeOf, progressAt, progressOf, secondsAt } from './scrub'

it.each([
  [-5, 200, 0],
  [50, 200, 0.25],
  [900, 200, 1],
  // The bar has not been laid out yet.
  [50, 0, 0],
])('a finger at %i of a bar of %i', (x, width, expected) => {
  expect(progressAt(x, width)).toBe(expected)
})

it('converts between positions and seconds, also for a video of unknown length', () => {
  expect([secondsAt(0.5, 12), secondsAt(1, 0)]).toEqual([6, 0.1])
  expect([progressOf(3, 12), progressOf(15, 12), progressOf(0, 0)]).toEqual([0.25, 1, 0])
  expect([61.7, 75, 0.9, -1].map(formatDuration)).toEqual(['1:01', '1:15', '0:00', '0:00'])
})

it('keeps the thumb within its bar', () => {
  expect([0, 0.5, 1].map((progress) => leftEdgeOf(26, progress, 200))).toEqual([0, 87, 174])
})
