import { createVideoThumbnail, getVideoMetaData } from 'react-native-compressor'
import { getFrameAt } from 'react-native-video-trim'
import { toFileUrl } from '../files/fileName'
import { deleteFile } from '../files/files'
import { moveToCache } from '../files/moveToCache'
import type { ReadVideo } from './videoFacts.types'

export type { VideoInfo } from './videoFacts.types'

// Read one frame at a time: files are named by the current second, so one could replace another.
let lastRead: Promise<unknown> = Promise.resolve()

function enqueueFrame(url: string, atSec: number): Promise<string> {
  const frame = lastRead.then(async () => {
    const { outputPath } = await getFrameAt(url, { time: Math.round(atSec * 1000) })
    return moveToCache(toFileUrl(outputPath), 'still.jpg')
  })
  lastRead = frame.catch(() => {})
  return frame
}

export const saveVideoFrame: ReadVideo['saveVideoFrame'] = async (url, atSec = 0) => {
  try {
    if (atSec > 0) return await enqueueFrame(url, atSec)
    return await moveToCache((await createVideoThumbnail(url)).path, 'still.jpg')
  } catch {
    return null
  }
}

export const readVideoInfo: ReadVideo['readVideoInfo'] = async (url) => {
  try {
    const { duration: durationSec, width, height } = await getVideoMetaData(url)
    // Phones store upright videos on their side. The thumbnail tells if width and height must swap.
    const thumbnail = await createVideoThumbnail(url)
    await deleteFile(thumbnail.path)
    const isRotated = thumbnail.height > thumbnail.width !== height > width
    return isRotated
      ? { durationSec, width: height, height: width }
      : { durationSec, width, height }
  } catch {
    return null
  }
}
