import { nextSlide } from './nextSlide'

test.each([
  ['the first slide', 0, 1],
  ['a swipe away from the first', 0.4, 1],
  ['the second slide', 1, 2],
  ['the second slide, a fraction too far', 1.0007, 2],
  ['the second slide, not quite there', 0.9993, 2],
  ['a swipe away from the second', 1.3, null],
  ['the last slide', 2, 0],
])('from %s', (_name, position, slide) => {
  expect(nextSlide(position)).toBe(slide)
})
