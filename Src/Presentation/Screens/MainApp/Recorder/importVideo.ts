import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { pickMedia } from '@/Platform/photos/mediaPicker'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { videoFacts } from '@/Platform/videos/videoFacts'
import { MOST_BYTES, MOST_SEC } from './choices'

export type ImportedVideo = Pick<
  FeelsClipParams,
  'path' | 'mimeType' | 'fileName' | 'fileSize' | 'width' | 'height' | 'durationSec'
>

/** Thrown for a video that is too large or too long for a Dodar. `reason` selects the message. */
export class UnfitVideo extends Error {
  constructor(readonly reason: 'tooLarge' | 'tooLong') {
    super(reason)
  }
}

const positive = (value?: number) => (value && value > 0 ? value : undefined)

/** Checks a video's size and length. Without `chosen`, opens the gallery; `null`: it was closed. */
export async function importVideo(chosen?: PickedMedia): Promise<ImportedVideo | null> {
  const video = chosen ?? (await pickMedia({ kinds: 'videos' }))?.[0]
  if (!video) return null
  if (video.size > MOST_BYTES) throw new UnfitVideo('tooLarge')
  const isKnown = positive(video.durationSec) && positive(video.width)
  const facts = isKnown ? null : await videoFacts(video.address)
  const durationSec = positive(video.durationSec) ?? positive(facts?.durationSec)
  if (durationSec && durationSec > MOST_SEC) throw new UnfitVideo('tooLong')
  return {
    path: video.address,
    mimeType: video.mimeType,
    fileName: video.name,
    fileSize: positive(video.size),
    width: positive(video.width) ?? facts?.width,
    height: positive(video.height) ?? facts?.height,
    durationSec,
  }
}
