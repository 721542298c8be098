/*
 * Checks the share of the window at 800 high and the minimum heights at 400.
 */
import { inlineHeight } from './inlineHeight'

test.each([
  ['a phone', 800, 464, 576],
  ['a low window keeps what the steps need', 400, 300, 360],
])('%s', (_, height, first, second) => {
  expect(inlineHeight(height, 24, true)).toBeCloseTo(first)
  expect(inlineHeight(height, 24, false)).toBeCloseTo(second)
})
