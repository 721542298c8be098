export interface StoryColour {
  background: string
  text: 'white' | 'black'
}

/** White text is hard to read on a background brighter than this. */
const MAX_DARK_BRIGHTNESS = 0.3

/** How bright a colour looks, from 0 to 1. */
function brightness(colour: string): number {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map(
    (start) => (Number.parseInt(colour.slice(start, start + 2), 16) / 255 || 0) ** 2.2,
  )
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** The text colour that is readable on a background. Stories store only the background. */
export const textColourOn = (background: string): StoryColour['text'] =>
  brightness(background) > MAX_DARK_BRIGHTNESS ? 'black' : 'white'

/** The backgrounds for text stories, in the order in which they are offered. */
export const storyColours: readonly StoryColour[] = [
  '#0084FF',
  '#00C2FF',
  '#74B9FF',
  '#0984E3',
  '#00B894',
  '#00D084',
  '#00CEC9',
  '#81ECEC',
  '#55EFC4',
  '#A8E6CF',
  '#6C5CE7',
  '#A29BFE',
  '#5F27CD',
  '#FD79A8',
  '#E84393',
  '#FF7675',
  '#E17055',
  '#D63031',
  '#FDCB6E',
  '#F39C12',
  '#FFEAA7',
  '#E67E22',
  '#FAB1A0',
  '#2D3436',
  '#2C3E50',
  '#1E272E',
  '#636E72',
  '#B2BEC3',
  '#DFE6E9',
].map((background) => ({ background, text: textColourOn(background) }))

const [LARGE, MEDIUM, SMALL, SMALLEST] = [24, 19, 15, 12] as const

/** The font size for the text of a story: smaller for long texts, to fit more on the screen. */
export function storyTextSize(text: string): number {
  if (text.length <= 120) return LARGE
  if (text.length <= 300) return MEDIUM
  return text.length <= 700 ? SMALL : SMALLEST
}

/** The next smaller size for a text that is too tall; `undefined` if it would be unreadable. */
export const smallerTextSize = (size: number): number | undefined =>
  [MEDIUM, SMALL, SMALLEST].find((smaller) => smaller < size)
