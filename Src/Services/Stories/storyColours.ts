export interface StoryColour {
  ground: string
  text: 'white' | 'black'
}

const colour = (ground: string, text: StoryColour['text'] = 'white'): StoryColour => ({
  ground,
  text,
})

/** The grounds that a text story can have, as the composer offers them. */
export const storyColours: readonly StoryColour[] = [
  colour('#0084FF'),
  colour('#00C2FF'),
  colour('#74B9FF'),
  colour('#0984E3'),
  colour('#00B894'),
  colour('#00D084'),
  colour('#00CEC9'),
  colour('#81ECEC', 'black'),
  colour('#55EFC4', 'black'),
  colour('#A8E6CF', 'black'),
  colour('#6C5CE7'),
  colour('#A29BFE'),
  colour('#5F27CD'),
  colour('#FD79A8'),
  colour('#E84393'),
  colour('#FF7675'),
  colour('#E17055'),
  colour('#D63031'),
  colour('#FDCB6E', 'black'),
  colour('#F39C12'),
  colour('#FFEAA7', 'black'),
  colour('#E67E22'),
  colour('#FAB1A0', 'black'),
  colour('#2D3436'),
  colour('#2C3E50'),
  colour('#1E272E'),
  colour('#636E72'),
  colour('#B2BEC3', 'black'),
  colour('#DFE6E9', 'black'),
]

/** What can be read on a ground; only its colour is stored with a story. */
export const textColourOn = (ground: string): StoryColour['text'] =>
  storyColours.find((known) => known.ground === ground.toUpperCase())?.text ?? 'white'

const [LARGE, MEDIUM, SMALL, SMALLEST] = [24, 19, 15, 12] as const

/** Long texts are written smaller, so that they fit on one screen. */
export function storyTextSize(text: string): number {
  if (text.length <= 120) return LARGE
  if (text.length <= 300) return MEDIUM
  return text.length <= 700 ? SMALL : SMALLEST
}

/** For a text that is still too tall; nothing when a smaller one could not be read. */
export const smallerTextSize = (size: number): number | undefined =>
  [MEDIUM, SMALL, SMALLEST].find((smaller) => smaller < size)
