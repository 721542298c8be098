import { createVideoThumbnail, getVideoMetaData } from 'react-native-compressor'
import { getFrameAt } from 'react-native-video-trim'
import { fileAddress } from '../files/fileName'
import { deleteFile } from '../files/files'
import { keepFile } from '../files/keepFile'
import type { ReadVideo } from './videoFacts.types'

export type { VideoFacts } from './videoFacts.types'

// Read one frame at a time: files are named by the current second, so one could replace another.
let reading: Promise<unknown> = Promise.resolve()

function laterStill(address: string, atSec: number): Promise<string> {
  const still = reading.then(async () => {
    const { outputPath } = await getFrameAt(address, { time: Math.round(atSec * 1000) })
    return keepFile(fileAddress(outputPath), 'still.jpg')
  })
  reading = still.catch(() => {})
  return still
}

export const videoStill: ReadVideo['videoStill'] = async (address, atSec = 0) => {
  try {
    if (atSec > 0) return await laterStill(address, atSec)
    return await keepFile((await createVideoThumbnail(address)).path, 'still.jpg')
  } catch {
    return null
  }
}

export const videoFacts: ReadVideo['videoFacts'] = async (address) => {
  try {
    const { duration: durationSec, width, height } = await getVideoMetaData(address)
    // Phones store upright videos on their side. The thumbnail tells if width and height must swap.
    const still = await createVideoThumbnail(address)
    await deleteFile(still.path)
    const turned = still.height > still.width !== height > width
    return turned ? { durationSec, width: height, height: width } : { durationSec, width, height }
  } catch {
    return null
  }
}
