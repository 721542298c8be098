/**
 * The slide to go to from a scroll position in slides, or none while the person is on the way to
 * the last one.
 */
export function nextSlide(position: number): number | null {
  // A window is seldom a whole number of points wide, so a resting slide is a little off.
  const at = Math.round(position * 100) / 100
  if (at >= 1.5) return 0
  return at <= 1 ? Math.floor(at) + 1 : null
}
