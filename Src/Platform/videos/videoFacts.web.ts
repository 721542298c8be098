import { addFile } from '../files/files.web'
import { sizeWithin } from '../photos/photoSize'
import { closeVideo, openVideo, seekVideo } from './openVideo.web'
import type { ReadVideo } from './videoFacts.types'

export type { VideoFacts } from './videoFacts.types'

export const videoFacts: ReadVideo['videoFacts'] = async (address) => {
  try {
    const video = await openVideo(address)
    const { videoWidth: width, videoHeight: height, duration: durationSec } = video
    closeVideo(video)
    return { width, height, durationSec }
  } catch {
    return null
  }
}

const LONGEST_SIDE = 1280

export const videoStill: ReadVideo['videoStill'] = async (address, atSec = 0) => {
  try {
    const video = await openVideo(address)
    await seekVideo(video, Math.min(atSec, video.duration))
    const full = { width: video.videoWidth, height: video.videoHeight }
    const size = sizeWithin(full, LONGEST_SIDE, LONGEST_SIDE)
    const canvas = Object.assign(document.createElement('canvas'), size)
    canvas.getContext('2d')?.drawImage(video, 0, 0, size.width, size.height)
    closeVideo(video)
    const blob = await new Promise<Blob | null>((resolve) =>
      canvas.toBlob(resolve, 'image/jpeg', 0.85),
    )
    return blob && addFile(blob, 'still.jpg')
  } catch {
    return null
  }
}
