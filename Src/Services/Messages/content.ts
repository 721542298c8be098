import { type AnyRecord, isRecord } from '@/Core/records'
import type { MessageContent, PersistedPostPayload } from './records'

const MEDIA_PREFIX = '__tarntalk_media__:'
const POST_PREFIX = '__tarntalk_post__:'

const WEB_URL = /^https?:\/\/\S+$/i
const GIF_URL = /\.(gif|webp)([?#]|$)|giphy\.com|tenor\.com/i

const textIn = (value: unknown): string | undefined =>
  (typeof value === 'string' || typeof value === 'number') && String(value).trim()
    ? String(value).trim()
    : undefined

function jsonAfter(prefix: string, text: string): AnyRecord | undefined {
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

/** The non-empty fields, trimmed and in a fixed order, so that equal posts give equal strings. */
const filledFields = (post: object): Partial<PersistedPostPayload> =>
  Object.fromEntries(
    POST_FIELDS.flatMap((name) => {
      const text = textIn((post as AnyRecord)[name])
      return text ? [[name, text]] : []
    }),
  )

function parsePersistedPostPayload(text: string): PersistedPostPayload | undefined {
  const record = jsonAfter(POST_PREFIX, text)
  const post = record && filledFields(record)
  return post?.postId ? (post as PersistedPostPayload) : undefined
}

function parsePersistedMediaPayload(text: string): MessageContent | undefined {
  const { kind, url, durationMs } = jsonAfter(MEDIA_PREFIX, text) ?? {}
  const fileUrl = textIn(url)
  if (kind === 'image') return fileUrl ? { kind, imageUrl: fileUrl } : { kind: 'lostImage', text }
  if (kind !== 'voice') return undefined
  if (!fileUrl) return { kind: 'lostVoice', text }
  const duration = Number.isFinite(durationMs) && { voiceDurationMs: durationMs as number }
  return { kind, voiceUrl: fileUrl, ...duration }
}

/** Parses a message from the server's string. Whatever has no known format is plain text. */
export function readContent(text: string): MessageContent {
  const trimmed = text.trim()
  const post = parsePersistedPostPayload(trimmed)
  if (post) return { kind: 'post', post }
  if (WEB_URL.test(trimmed) && GIF_URL.test(trimmed)) return { kind: 'gif', gifUrl: trimmed }
  return parsePersistedMediaPayload(trimmed) ?? { kind: 'text', text }
}

/** Serialises a message into the string that the server stores; the reverse of `readContent`. */
export function getMessageContentForSync(content: MessageContent): string {
  switch (content.kind) {
    case 'text':
    case 'lostImage':
    case 'lostVoice':
      return content.text
    case 'gif':
      return content.gifUrl
    case 'image':
      return MEDIA_PREFIX + JSON.stringify({ kind: content.kind, url: content.imageUrl })
    case 'voice': {
      const { kind, voiceUrl: url, voiceDurationMs: durationMs } = content
      return MEDIA_PREFIX + JSON.stringify({ kind, url, durationMs })
    }
    case 'post':
      return POST_PREFIX + JSON.stringify(filledFields(content.post))
    case 'deleted':
      return ''
  }
}

export const isSameContent = (a: MessageContent, b: MessageContent): boolean =>
  getMessageContentForSync(a).trim() === getMessageContentForSync(b).trim()
