import { documentIn, first, textOf, wordOf } from '@/Core/readers'
import { COLOUR, POST } from './postFields'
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

  const layout = LAYOUTS[wordOf(first(post, POST.layout))]
  if (layout) return layout
  if (!media.length && coloursIn(documentIn(post.content))) return 'backgroundPost'
  return media.some(isVideo) ? 'feels' : 'default'
}

function coloursIn(source: unknown): BackgroundPostData | undefined {
  const backgroundColor = textOf(first(source, COLOUR.background))
  if (!backgroundColor) return undefined
  return { backgroundColor, textColor: textOf(first(source, COLOUR.text)) || 'white' }
}

export const parseBackgroundPostData = (post: BackendPost): BackgroundPostData | undefined =>
  coloursIn(first(post, POST.colours)) ?? coloursIn(documentIn(post.content))

const DEFAULT_COLOURS = { backgroundColor: '#243762', textColor: 'white' }

/** The colours of a post with a coloured background; `undefined` for other posts. */
export const coloursOf = (
  post: BackendPost,
  template: PostTemplateType,
): BackgroundPostData | undefined =>
  template === 'backgroundPost' ? (parseBackgroundPostData(post) ?? DEFAULT_COLOURS) : undefined

/** A post's text. Posts with a coloured background have it inside a JSON document. */
export function parseBackgroundPostText(value: unknown): string | undefined {
  const document = documentIn(value) as { text?: unknown } | null | undefined
  if (typeof document?.text === 'string') return document.text
  return typeof value === 'string' ? value : undefined
}
