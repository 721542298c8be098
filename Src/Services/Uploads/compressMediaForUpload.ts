import { deleteFile, fileInfo } from '@/Platform/files/files'
import { resizePhoto } from '@/Platform/photos/resizePhoto'
import { compressVideo } from '@/Platform/videos/compressVideo'
import { readVideoInfo } from '@/Platform/videos/videoFacts'
import { shouldSkipClientVideoCompression } from './largeVideos'
import { guessUploadFileName, mediaTypeOf } from './mediaFile'
import type { UploadMediaItem } from './uploadTask.types'

const MIB = 1024 * 1024
/** Smaller videos are not worth compressing. */
const MIN_VIDEO_SIZE = 8 * MIB
const PHOTO_LIMITS = { maxWidth: 1280, quality: 0.78 }
const VIDEO_BIT_RATE = 3_000_000

interface CompressOptions {
  signal?: AbortSignal
  /** For videos, in bits per second. Lower it if the quality matters little. */
  bitRate?: number
}

const JPEG = 'image/jpeg'

/** Formats that would lose their sound: the compressed copy declares the wrong audio codec. */
const UNSUPPORTED_AUDIO = /[./](webm|mkv|x-matroska|3gpp?)(;|$)/i

async function isWorthCompressing(media: UploadMediaItem, size: number, bitRate: number) {
  if (size < MIN_VIDEO_SIZE || shouldSkipClientVideoCompression(size)) return false
  const names = [media.mimeType, media.name, media.address]
  if (names.some((name) => name && UNSUPPORTED_AUDIO.test(name))) return false
  const durationSec = (await readVideoInfo(media.address))?.durationSec
  return !durationSec || (size * 8) / durationSec > bitRate
}

async function createCopy(media: UploadMediaItem, size: number, options: CompressOptions) {
  if (media.kind === 'video') {
    const { bitRate = VIDEO_BIT_RATE } = options
    if (!(await isWorthCompressing(media, size, bitRate))) return media
    const path = await compressVideo(media.address, { ...options, bitRate })
    return {
      ...media,
      address: path,
      mimeType: 'video/mp4',
      name: guessUploadFileName(media, 'video/mp4'),
    }
  }
  // Resize all photos, as this also removes GPS data, but not GIFs: only one frame would be left.
  if (mediaTypeOf(media) === 'image/gif') return media
  const path = await resizePhoto(media.address, PHOTO_LIMITS)
  return {
    ...media,
    address: path,
    mimeType: JPEG,
    name: guessUploadFileName(media, JPEG),
    isReduced: true,
  }
}

/** Makes a smaller copy for slow networks. Returns the original if that fails or is no use. */
export async function compressMediaForUpload(
  media: UploadMediaItem,
  options: CompressOptions = {},
): Promise<UploadMediaItem> {
  if (media.isReduced) return media
  try {
    const size = (await fileInfo(media.address))?.size ?? 0
    const copy = await createCopy(media, size, options)
    if (copy === media) return media
    const copySize = (await fileInfo(copy.address))?.size
    // The copy may be larger than the original. Use it for photos all the same: it has no GPS data.
    const shouldUseCopy = media.kind === 'photo' || Number(copySize) < size
    if (copySize && shouldUseCopy) return copy
    // Never delete the original: `compressVideo` returns it in browsers instead of a copy.
    if (copy.address !== media.address) await deleteFile(copy.address)
    return media
  } catch (error) {
    if (!options.signal?.aborted) console.warn('A file goes out as it is', error)
    return media
  }
}

/** Deletes the compressed copies. Originals that were sent without a copy stay. */
export function deleteSmallerCopies(
  copies: readonly UploadMediaItem[],
  media: readonly UploadMediaItem[],
): void {
  for (const [index, { address }] of copies.entries()) {
    if (address !== media[index]?.address) void deleteFile(address)
  }
}
