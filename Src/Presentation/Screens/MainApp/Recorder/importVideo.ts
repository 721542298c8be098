import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { pickMedia } from '@/Platform/photos/mediaPicker'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { readVideoInfo } from '@/Platform/videos/videoFacts'
import { MAX_BYTES, MAX_SEC } from './recorderSettings'

export type ImportedVideo = Pick<
  FeelsClipParams,
  'path' | 'mimeType' | 'fileName' | 'fileSize' | 'width' | 'height' | 'durationSec'
>

/** Thrown for a video that is too large or too long for a Dodar. `reason` selects the message. */
export class VideoLimitError extends Error {
  constructor(readonly reason: 'tooLarge' | 'tooLong') {
    super(reason)
  }
}

const positiveOrNone = (value?: number) => (value && value > 0 ? value : undefined)

/** Checks a video's size and length. Without `chosen`, opens the gallery; `null`: it was closed. */
export async function importVideo(chosen?: PickedMedia): Promise<ImportedVideo | null> {
  const video = chosen ?? (await pickMedia({ kinds: 'videos' }))?.[0]
  if (!video) return null
  if (video.size > MAX_BYTES) throw new VideoLimitError('tooLarge')
  const isMeasured = positiveOrNone(video.durationSec) && positiveOrNone(video.width)
  const videoInfo = isMeasured ? null : await readVideoInfo(video.address)
  const durationSec = positiveOrNone(video.durationSec) ?? positiveOrNone(videoInfo?.durationSec)
  if (durationSec && durationSec > MAX_SEC) throw new VideoLimitError('tooLong')
  return {
    path: video.address,
    mimeType: video.mimeType,
    fileName: video.name,
    fileSize: positiveOrNone(video.size),
    width: positiveOrNone(video.width) ?? videoInfo?.width,
    height: positiveOrNone(video.height) ?? videoInfo?.height,
    durationSec,
  }
}
