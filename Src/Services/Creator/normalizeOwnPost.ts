import {
  fieldPaths,
  lowerCaseText,
  nonEmptyText,
  type Parser,
  parseNumber,
  readField,
  recordOrEmpty,
  textOrEmpty,
} from '@/Core/parsers'
import { isRecord } from '@/Core/records'

const TEXT_PATHS = fieldPaths('caption text content')
const MEDIA_PATHS = fieldPaths('media postMedia attachments media_urls images')
const URL_PATHS = fieldPaths('media_url mediaUrl url image file_url')
const COVER_PATHS = fieldPaths('thumbnail_url thumbnail preview_url poster thumb')
const TYPE_PATHS = fieldPaths('media_type mediaType')
/** Per count: the field name that the post parser expects, and those that the server may use. */
const COUNT_PATHS = Object.entries({
  view_count: fieldPaths('views _count.views view_count'),
  likeCount: fieldPaths('reactions_count _count.likes likes_count total_reactions'),
  commentCount: fieldPaths('comments_count _count.comments'),
  shareCount: fieldPaths('shares_count share_count'),
})
const VIDEO_FILE = /\.(mp4|mov|webm|m4v|mkv)(?=$|[?#])/i

const nonEmptyList: Parser<unknown[]> = (value) =>
  Array.isArray(value) && value.length > 0 ? value : undefined

/**
 * Renames a post's text, media and counts for the post parser: the list of an author's own posts
 * may use other field names than other lists.
 */
export function normalizeOwnPost(post: unknown): unknown {
  if (!isRecord(post)) return post
  const isVideoPost = post.post_type === 'FEELS' || post.media_type === 'video'
  const media = readField(post, MEDIA_PATHS, nonEmptyList)?.map((raw) => {
    const entry = typeof raw === 'string' ? { url: raw } : recordOrEmpty(raw)
    const url = textOrEmpty(readField(entry, URL_PATHS))
    const isVideo =
      isVideoPost || lowerCaseText(readField(entry, TYPE_PATHS)) === 'video' || VIDEO_FILE.test(url)
    return {
      ...entry,
      media_url: url,
      thumbnail_url: readField(entry, COVER_PATHS),
      media_type: isVideo ? 'VIDEO' : 'PHOTO',
    }
  })
  const counts = COUNT_PATHS.map(([name, paths]) => [
    name,
    readField(post, paths, parseNumber) ?? post[name],
  ])
  return {
    ...post,
    ...Object.fromEntries(counts),
    content: readField(post, TEXT_PATHS, nonEmptyText),
    media,
  }
}
