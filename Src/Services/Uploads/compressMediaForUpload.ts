import { fileInfo } from '@/Platform/files/files'
import { resizePhoto } from '@/Platform/photos/resizePhoto'
import { compressVideo } from '@/Platform/videos/compressVideo'
import { shouldSkipClientVideoCompression } from './largeVideos'
import { guessUploadFileName, mediaTypeOf } from './mediaFile'
import type { UploadMediaItem } from './uploadTask.types'

const MIB = 1024 * 1024
const LARGEST_PHOTO = 18 * MIB
/** There is nothing to win for less. */
const SMALLEST_VIDEO = 8 * MIB
const PHOTO = { maxWidth: 1280, quality: 0.78 }
const VIDEO_BIT_RATE = 3_000_000

interface CompressOptions {
  signal?: AbortSignal
  /** Of a video, in bits per second: less for what only has to be understood. */
  bitRate?: number
}

const JPEG = 'image/jpeg'

async function smaller(media: UploadMediaItem, size: number, options: CompressOptions) {
  if (media.kind === 'video') {
    if (size < SMALLEST_VIDEO || shouldSkipClientVideoCompression(size)) return media
    const address = await compressVideo(media.address, { bitRate: VIDEO_BIT_RATE, ...options })
    return {
      ...media,
      address,
      mimeType: 'video/mp4',
      name: guessUploadFileName(media, 'video/mp4'),
    }
  }
  // Only its first picture would be left.
  if (size >= LARGEST_PHOTO || mediaTypeOf(media) === 'image/gif') return media
  const address = await resizePhoto(media.address, PHOTO)
  return {
    ...media,
    address,
    mimeType: JPEG,
    name: guessUploadFileName(media, JPEG),
    isReduced: true,
  }
}

/** A smaller copy for slow networks; the photo or video itself when there is none to be had. */
export async function compressMediaForUpload(
  media: UploadMediaItem,
  options: CompressOptions = {},
): Promise<UploadMediaItem> {
  if (media.isReduced) return media
  try {
    const size = (await fileInfo(media.address))?.size ?? 0
    const copy = await smaller(media, size, options)
    if (copy === media) return media
    const copySize = (await fileInfo(copy.address))?.size
    // A video that somebody had made small before would only grow.
    const isSmaller = media.kind === 'photo' || Number(copySize) < size
    return copySize && isSmaller ? copy : media
  } catch (error) {
    if (!options.signal?.aborted) console.warn('A file goes out as it is', error)
    return media
  }
}
