/**
 * The index of the slide to advance to; after the third slide, the first one. `position`: the scroll
 * position, counted in slides from 0. Null between 1 and 1.5: the person is swiping near the second
 * slide, so do not advance.
 */
export function nextSlide(position: number): number | null {
  // Rounded: the position of a resting slide is slightly off if the window's width is no integer.
  const rounded = Math.round(position * 100) / 100
  if (rounded >= 1.5) return 0
  return rounded <= 1 ? Math.floor(rounded) + 1 : null
}
