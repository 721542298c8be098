import { parseJsonObject, recordOrEmpty } from '@/Core/parsers'

export const MAX_COVERS = 3

/** A list of covers as the fields that the server's records use. */
export const coverFields = (covers: string[]) => ({
  cover_photos: covers,
  cover_photo: covers[0] ?? null,
})

type Colours = readonly [start: string, end: string]

/** The backgrounds of covers that show a text instead of a photo. */
export const GRADIENTS = [
  { id: 'blue', colours: ['#ec4899', '#0ea5e9'] },
  { id: 'purple', colours: ['#7c3aed', '#4f46e5'] },
  { id: 'sunset', colours: ['#ef4444', '#f59e0b'] },
  { id: 'dark', colours: ['#0f172a', '#475569'] },
  { id: 'green', colours: ['#14b8a6', '#34d399'] },
] as const satisfies { id: string; colours: Colours }[]

export type Gradient = (typeof GRADIENTS)[number]

const TEXT_COVER_PREFIX = 'config:'

export const isTextCover = (cover: string): boolean => cover.startsWith(TEXT_COVER_PREFIX)

const isColour = (value: unknown): value is string =>
  typeof value === 'string' && /^#([\da-f]{3}|[\da-f]{6})$/i.test(value)

/** Parses a cover with a text. It comes from other people's phones, so it may be malformed. */
export function parseTextCover(cover: string): { colours: Colours; text: string } {
  const config = parseJsonObject(cover.slice(TEXT_COVER_PREFIX.length))
  const { colors, text } = recordOrEmpty(config)
  const [start, end] = Array.isArray(colors) ? colors : []
  return {
    colours: isColour(start) && isColour(end) ? [start, end] : GRADIENTS[0].colours,
    text: typeof text === 'string' ? text : '',
  }
}

/** The entry that the server stores for a cover with a text. */
export const createTextCover = ({ id, colours }: Gradient, text: string): string =>
  TEXT_COVER_PREFIX +
  JSON.stringify({ type: 'custom', gradient: id, colors: colours, text: text.trim() })
