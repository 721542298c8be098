import { lowerCaseText, parseJsonObject, readField, textOrEmpty } from '@/Core/parsers'
import { COLOUR_PATHS, POST_PATHS } from './postFields'
import type { BackendPost, BackgroundPostData, PostTemplateType } from './records'

const LAYOUTS: Record<string, PostTemplateType> = {
  classic: 'classic',
  modern: 'modern',
  background: 'backgroundPost',
}

const asMedia = (entry: unknown) => entry as { media_type?: unknown; mediaType?: unknown }

export const isPhoto = (entry: unknown): boolean =>
  asMedia(entry).media_type === 'PHOTO' || asMedia(entry).mediaType === 'photo'

export const isVideo = (entry: unknown): boolean =>
  asMedia(entry).media_type === 'VIDEO' || asMedia(entry).mediaType === 'video'

export function getPostTemplateType(
  type: unknown,
  media: readonly unknown[],
  post: BackendPost,
): PostTemplateType {
  if (type === 'FLICK_THE_MOMENT') return 'flick'
  if (type === 'BLOOD_REQUEST' || type === 'DONATION_REQUEST') return 'default'

  const layout = LAYOUTS[lowerCaseText(readField(post, POST_PATHS.layout))]
  if (layout) return layout
  if (!media.length && parseColours(parseJsonObject(post.content))) return 'backgroundPost'
  return media.some(isVideo) ? 'feels' : 'default'
}

function parseColours(source: unknown): BackgroundPostData | undefined {
  const backgroundColor = textOrEmpty(readField(source, COLOUR_PATHS.background))
  if (!backgroundColor) return undefined
  return {
    backgroundColor,
    textColor: textOrEmpty(readField(source, COLOUR_PATHS.text)) || 'white',
  }
}

export const parseBackgroundPostData = (post: BackendPost): BackgroundPostData | undefined =>
  parseColours(readField(post, POST_PATHS.colours)) ?? parseColours(parseJsonObject(post.content))

const DEFAULT_COLOURS = { backgroundColor: '#243762', textColor: 'white' }

/** The colours of a post with a coloured background; `undefined` for other posts. */
export const coloursOf = (
  post: BackendPost,
  template: PostTemplateType,
): BackgroundPostData | undefined =>
  template === 'backgroundPost' ? (parseBackgroundPostData(post) ?? DEFAULT_COLOURS) : undefined

/** A post's text. Posts with a coloured background have it inside a JSON document. */
export function parseBackgroundPostText(value: unknown): string | undefined {
  const document = parseJsonObject(value) as { text?: unknown } | null | undefined
  if (typeof document?.text === 'string') return document.text
  return typeof value === 'string' ? value : undefined
}
