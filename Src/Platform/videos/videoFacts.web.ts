import { saveBlob } from '../files/files.web'
import { sizeWithin } from '../photos/photoSize'
import { closeVideo, openVideo, seekVideo } from './openVideo.web'
import type { ReadVideo } from './videoFacts.types'

export type { VideoInfo } from './videoFacts.types'

export const readVideoInfo: ReadVideo['readVideoInfo'] = async (url) => {
  try {
    const video = await openVideo(url)
    const { videoWidth: width, videoHeight: height, duration: durationSec } = video
    closeVideo(video)
    return { width, height, durationSec }
  } catch {
    return null
  }
}

const MAX_SIDE = 1280

export const saveVideoFrame: ReadVideo['saveVideoFrame'] = async (url, atSec = 0) => {
  try {
    const video = await openVideo(url)
    await seekVideo(video, Math.min(atSec, video.duration))
    const videoSize = { width: video.videoWidth, height: video.videoHeight }
    const size = sizeWithin(videoSize, MAX_SIDE, MAX_SIDE)
    const canvas = Object.assign(document.createElement('canvas'), size)
    canvas.getContext('2d')?.drawImage(video, 0, 0, size.width, size.height)
    closeVideo(video)
    const blob = await new Promise<Blob | null>((resolve) =>
      canvas.toBlob(resolve, 'image/jpeg', 0.85),
    )
    return blob && saveBlob(blob, 'still.jpg')
  } catch {
    return null
  }
}
