/*
 * Checks that the design's full 430 becomes the window's shorter side up to 500 and 400 above it,
 * whichever way the window is turned.
 */
import { createSizes } from './sizes'

test.each([
  ['a phone', 360, 780, 360],
  ['a phone on its side', 780, 360, 360],
  ['the widest phone', 500, 900, 500],
  ['a tablet keeps the measures of a phone', 501, 900, 400],
  ['a square window', 600, 600, 400],
])('%s', (_, width, height, wholeDesign) => {
  const { OrientationRS, Rp, Rh } = createSizes(width, height)
  expect(OrientationRS(430)).toBeCloseTo(wholeDesign)
  expect([Rp(50), Rh(100)]).toEqual([width / 20, height / 10])
})
