// Colours as the app hands them to the system.

/** Red, green and blue, from 0 to 255, and how much of what lies below it a colour covers. */
export function partsOfColour(value) {
  const [alpha, ...rgb] = [24, 16, 8, 0].map((bits) => (value >>> bits) & 255)
  return { rgb, alpha: alpha / 255 }
}

/** What people see of a colour that lies on others, the topmost first. The last one covers all. */
export const seenThrough = (colours) =>
  colours.reduceRight(
    (below, { rgb, alpha }) => rgb.map((part, at) => part * alpha + below[at] * (1 - alpha)),
    [255, 255, 255],
  )

/** As the rules for readable web pages count it. */
function brightness(rgb) {
  const [red, green, blue] = rgb
    .map((part) => part / 255)
    .map((part) => (part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4))
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** From 1, which is the same colour, to 21. */
export function contrast(one, other) {
  const [dark, bright] = [brightness(one), brightness(other)].sort((a, b) => a - b)
  return (bright + 0.05) / (dark + 0.05)
}
