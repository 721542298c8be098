/** The height of an inline report sheet: most of the window, but never too low to use. */
export function inlineHeight(windowHeight: number, top: number, isFirstStep: boolean): number {
  const min = isFirstStep ? 300 : 360
  const preferred = windowHeight * (isFirstStep ? 0.58 : 0.72)
  const max = Math.min(windowHeight * 0.8, windowHeight - top - 16)
  return Math.max(min, Math.min(max, preferred))
}
