/** The height of an inline report sheet: most of the window, but never too low to use. */
export function inlineHeight(windowHeight: number, top: number, isFirstStep: boolean): number {
  const least = isFirstStep ? 300 : 360
  const wanted = windowHeight * (isFirstStep ? 0.58 : 0.72)
  const most = Math.min(windowHeight * 0.8, windowHeight - top - 16)
  return Math.max(least, Math.min(most, wanted))
}
