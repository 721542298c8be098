import { isValidFile, trim } from 'react-native-video-trim'
import { toFileUrl } from '../files/fileName'
import { moveToCache } from '../files/moveToCache'
import { PlatformError } from '../phone/error'
import type { ChangeSpeed } from './changeSpeed.types'

export const changeSpeed: ChangeSpeed = async (url, speed) => {
  try {
    const { duration } = await isValidFile(url)
    const { outputPath } = await trim(url, { startTime: 0, endTime: duration, speed })
    return await moveToCache(toFileUrl(outputPath), 'video.mp4')
  } catch (cause) {
    throw new PlatformError('failed', 'The speed could not be changed.', { cause })
  }
}
