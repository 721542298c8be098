// Calculates with colours in the form in which React Native passes them to Android: as ARGB
// numbers.

/** Splits a colour into red, green and blue, from 0 to 255, and its opacity, from 0 to 1. */
export function splitColour(value) {
  const [alpha, ...rgb] = [24, 16, 8, 0].map((bits) => (value >>> bits) & 255)
  return { rgb, alpha: alpha / 255 }
}

/** Blends colours that lie on each other, the topmost first, into the visible one. */
export const blendColours = (colours) =>
  colours.reduceRight(
    (background, { rgb, alpha }) =>
      rgb.map((channel, i) => channel * alpha + background[i] * (1 - alpha)),
    [255, 255, 255],
  )

/** The relative luminance of a colour, as WCAG defines it. */
function luminance(rgb) {
  const [red, green, blue] = rgb
    .map((channel) => channel / 255)
    .map((channel) => (channel <= 0.04045 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4))
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** The contrast ratio of two colours, from 1 (the same colour) to 21. */
export function contrast(first, second) {
  const [dark, bright] = [luminance(first), luminance(second)].sort((a, b) => a - b)
  return (bright + 0.05) / (dark + 0.05)
}
