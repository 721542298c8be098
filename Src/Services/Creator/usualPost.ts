import {
  fieldPaths,
  filled,
  first,
  number,
  type Reader,
  recordIn,
  textOf,
  wordOf,
} from '@/Core/readers'
import { isRecord } from '@/Core/records'

const WORDS = fieldPaths('caption text content')
const MEDIA = fieldPaths('media postMedia attachments media_urls images')
const ADDRESS = fieldPaths('media_url mediaUrl url image file_url')
const COVER = fieldPaths('thumbnail_url thumbnail preview_url poster thumb')
const KIND = fieldPaths('media_type mediaType')
/** Per count: the field name that the post parser expects, and those that the server may use. */
const COUNTS = Object.entries({
  view_count: fieldPaths('views _count.views view_count'),
  likeCount: fieldPaths('reactions_count _count.likes likes_count total_reactions'),
  commentCount: fieldPaths('comments_count _count.comments'),
  shareCount: fieldPaths('shares_count share_count'),
})
const VIDEO_FILE = /\.(mp4|mov|webm|m4v|mkv)(?=$|[?#])/i

const someOf: Reader<unknown[]> = (value) =>
  Array.isArray(value) && value.length > 0 ? value : undefined

/**
 * Renames a post's text, media and counts for the post parser: the list of an author's own posts
 * may use other field names than other lists.
 */
export function usualPost(post: unknown): unknown {
  if (!isRecord(post)) return post
  const isClip = post.post_type === 'FEELS' || post.media_type === 'video'
  const media = first(post, MEDIA, someOf)?.map((raw) => {
    const entry = typeof raw === 'string' ? { url: raw } : recordIn(raw)
    const address = textOf(first(entry, ADDRESS))
    const isVideo = isClip || wordOf(first(entry, KIND)) === 'video' || VIDEO_FILE.test(address)
    return {
      ...entry,
      media_url: address,
      thumbnail_url: first(entry, COVER),
      media_type: isVideo ? 'VIDEO' : 'PHOTO',
    }
  })
  const counts = COUNTS.map(([name, places]) => [name, first(post, places, number) ?? post[name]])
  return { ...post, ...Object.fromEntries(counts), content: first(post, WORDS, filled), media }
}
