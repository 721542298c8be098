import { resolveImageUrl } from '@/Core/Network/baseUrls'
import { type FieldPaths, lowerCaseText, parseNumber, readField, textOrEmpty } from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { MEDIA_PATHS, POST_PATHS } from './postFields'
import { isPhoto, isVideo } from './postTemplate'
import type { BackendPost, FeelsData, FlickData, PostMedia, PrimaryMediaMeta } from './records'
import { normalizeVideoPlaybackUrl } from './videoUrl'

export const readUrl = (source: unknown, paths: FieldPaths): string =>
  resolveImageUrl(readField(source, paths))

/** The post's media. If none has a URL, as in a new short video, `feelsData` provides the video. */
export function mediaOf({ media, feelsData }: BackendPost): BackendPost[] {
  const entries = Array.isArray(media) ? media.filter(isRecord) : []
  const hasUrl = entries.some((entry) => readUrl(entry, MEDIA_PATHS.url))
  if (hasUrl || !isRecord(feelsData) || !feelsData.videoUrl) return entries
  const { videoUrl, videoThumbnail } = feelsData
  const thumbnail_url = videoThumbnail || readField(entries[0], MEDIA_PATHS.thumbnail)
  return [{ ...entries[0], media_type: 'VIDEO', media_url: videoUrl, thumbnail_url }]
}

function readSize(
  source: unknown,
  widthPaths: FieldPaths,
  heightPaths: FieldPaths,
): PrimaryMediaMeta | undefined {
  const width = parseNumber(readField(source, widthPaths)) ?? 0
  const height = parseNumber(readField(source, heightPaths)) ?? 0
  const isValid = width > 0 && height > 0
  return isValid ? { width, height, aspectRatio: width / height } : undefined
}

export function getPrimaryMediaMeta(
  post: BackendPost,
  media: readonly BackendPost[],
): PrimaryMediaMeta | undefined {
  const postSize = readSize(post, POST_PATHS.width, POST_PATHS.height)
  if (postSize) return postSize
  const item = media.find((entry) =>
    /^(photo|video)$/.test(lowerCaseText(readField(entry, MEDIA_PATHS.kind))),
  )
  return readSize(item, MEDIA_PATHS.width, MEDIA_PATHS.height)
}

export const photoUrlsOf = (media: readonly BackendPost[]): string[] =>
  media
    .filter(isPhoto)
    .map((entry) => readUrl(entry, MEDIA_PATHS.url))
    .filter(Boolean)

export function flickOf(media: readonly BackendPost[]): FlickData | undefined {
  const [frontImage, backImage] = photoUrlsOf(media)
  return frontImage && backImage ? { frontImage, backImage } : undefined
}

/** The short video of a post, if it has one. */
export function feelsOf(
  post: BackendPost,
  media: readonly BackendPost[],
  thumbnailMeta?: PrimaryMediaMeta,
): FeelsData | undefined {
  const video = media.find(isVideo)
  if (!video) return undefined
  return {
    videoUrl:
      normalizeVideoPlaybackUrl(
        readUrl(post, POST_PATHS.mediaUrl) || readUrl(video, MEDIA_PATHS.url),
      ) ?? '',
    videoThumbnail:
      readUrl(video, MEDIA_PATHS.thumbnail) || readUrl(post, POST_PATHS.thumbnail) || undefined,
    videoTitle: textOrEmpty(post.content),
    id: readField<Id>(post, POST_PATHS.id) ?? '',
    thumbnailMeta,
  }
}

export function toPostMedia(entry: BackendPost): PostMedia {
  const { id, caption, _count, is_liked } = entry as Partial<PostMedia>
  return {
    id,
    media_type: readField(entry, MEDIA_PATHS.kind),
    media_url: readUrl(entry, MEDIA_PATHS.url),
    thumbnail_url: readUrl(entry, MEDIA_PATHS.thumbnail) || undefined,
    caption,
    meta: readSize(entry, MEDIA_PATHS.width, MEDIA_PATHS.height),
    _count,
    is_liked,
  }
}
