import { type AnyRecord, isRecord } from '@/Core/records'
import type { MessageContent, SharedPost } from './records'

const MEDIA = '__tarntalk_media__:'
const POST = '__tarntalk_post__:'

const WEB_ADDRESS = /^https?:\/\/\S+$/i
const MOVING_PICTURE = /\.(gif|webp)([?#]|$)|giphy\.com|tenor\.com/i

const textIn = (value: unknown): string | undefined =>
  (typeof value === 'string' || typeof value === 'number') && String(value).trim()
    ? String(value).trim()
    : undefined

function recordAfter(prefix: string, text: string): AnyRecord | undefined {
  if (!text.startsWith(prefix)) return undefined
  try {
    const value: unknown = JSON.parse(text.slice(prefix.length))
    return isRecord(value) ? value : undefined
  } catch {
    return undefined
  }
}

const POST_FIELDS = [
  'postId',
  'postDetails',
  'imageUrl',
  'authorName',
  'authorAvatar',
  'authorUserId',
  'authorPageId',
] as const

/** The fields that say something, trimmed and in a fixed order. */
const filledFields = (post: object): Partial<SharedPost> =>
  Object.fromEntries(
    POST_FIELDS.flatMap((name) => {
      const text = textIn((post as AnyRecord)[name])
      return text ? [[name, text]] : []
    }),
  )

/** What the text of a message stands for. One that cannot be understood is shown as it is. */
export function readContent(text: string): MessageContent {
  const bare = text.trim()
  const post = filledFields(recordAfter(POST, bare) ?? {})
  if (post.postId) return { kind: 'post', post: post as SharedPost }

  const media = recordAfter(MEDIA, bare)
  const url = textIn(media?.url)
  if (url && media?.kind === 'image') return { kind: 'image', url }
  if (url && media?.kind === 'voice') {
    const { durationMs } = media
    return Number.isFinite(durationMs)
      ? { kind: 'voice', url, durationMs: durationMs as number }
      : { kind: 'voice', url }
  }
  if (WEB_ADDRESS.test(bare) && MOVING_PICTURE.test(bare)) return { kind: 'gif', url: bare }
  return { kind: 'text', text }
}

/** The text as which the server keeps and hands on a message. */
export function writeContent(content: MessageContent): string {
  switch (content.kind) {
    case 'text':
      return content.text
    case 'gif':
      return content.url
    case 'post':
      return POST + JSON.stringify(filledFields(content.post))
    case 'deleted':
      return ''
    default:
      return MEDIA + JSON.stringify(content)
  }
}

export const isSameContent = (one: MessageContent, other: MessageContent): boolean =>
  writeContent(one).trim() === writeContent(other).trim()
