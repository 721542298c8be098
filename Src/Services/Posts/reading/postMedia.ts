import { resolveImageUrl } from '@/Core/Network/baseUrls'
import { type FieldPaths, lowerCaseText, parseNumber, readField, textOrEmpty } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { MEDIA, POST } from './postFields'
import { isPhoto, isVideo } from './postTemplate'
import type { BackendPost, FeelsData, FlickData, PostMedia, PrimaryMediaMeta } from './records'
import { normalizeVideoPlaybackUrl } from './videoUrl'

export const urlAt = (source: unknown, paths: FieldPaths): string =>
  resolveImageUrl(readField(source, paths))

/** The post's media. If none has a URL, as in a new short video, `feelsData` provides the video. */
export function mediaOf({ media, feelsData }: BackendPost): BackendPost[] {
  const entries = Array.isArray(media) ? media.filter(isRecord) : []
  const hasUrl = entries.some((entry) => urlAt(entry, MEDIA.url))
  if (hasUrl || !isRecord(feelsData) || !feelsData.videoUrl) return entries
  const { videoUrl, videoThumbnail } = feelsData
  const thumbnail_url = videoThumbnail || readField(entries[0], MEDIA.thumbnail)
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
  const postSize = readSize(post, POST.width, POST.height)
  if (postSize) return postSize
  const item = media.find((entry) =>
    /^(photo|video)$/.test(lowerCaseText(readField(entry, MEDIA.kind))),
  )
  return readSize(item, MEDIA.width, MEDIA.height)
}

export const photoUrlsOf = (media: readonly BackendPost[]): string[] =>
  media
    .filter(isPhoto)
    .map((entry) => urlAt(entry, MEDIA.url))
    .filter(Boolean)

export function flickOf(media: readonly BackendPost[]): FlickData | undefined {
  const [frontImage, backImage] = photoUrlsOf(media)
  return frontImage && backImage ? { frontImage, backImage } : undefined
}

export function feelsOf(
  post: BackendPost,
  media: readonly BackendPost[],
  thumbnailMeta?: PrimaryMediaMeta,
): FeelsData | undefined {
  const video = media.find(isVideo)
  if (!video) return undefined
  return {
    videoUrl:
      normalizeVideoPlaybackUrl(urlAt(post, POST.mediaUrl) || urlAt(video, MEDIA.url)) ?? '',
    videoThumbnail: urlAt(video, MEDIA.thumbnail) || urlAt(post, POST.thumbnail) || undefined,
    videoTitle: textOrEmpty(post.content),
    id: readField<Id>(post, POST.id) ?? '',
    thumbnailMeta,
  }
}

export function toPostMedia(entry: BackendPost): PostMedia {
  const { id, caption, _count, is_liked } = entry as Partial<PostMedia>
  return {
    id,
    media_type: readField(entry, MEDIA.kind),
    media_url: urlAt(entry, MEDIA.url),
    thumbnail_url: urlAt(entry, MEDIA.thumbnail) || undefined,
    caption,
    meta: readSize(entry, MEDIA.width, MEDIA.height),
    _count,
    is_liked,
  }
}
