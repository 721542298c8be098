import { normalizeFeedAspectRatio } from './aspectRatio'

it.each([
  ['a tall video', 0.5625, 0.8],
  ['a square', 1, 1],
  ['a panorama', 3, 16 / 9],
  ['a size that is no number', '1', 16 / 9],
  ['no height', Number.POSITIVE_INFINITY, 16 / 9],
])('gives %s a place that fits a card', (_, ratio, expected) => {
  expect(normalizeFeedAspectRatio(ratio)).toBe(expected)
})
