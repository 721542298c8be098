import { isValidFile, trim } from 'react-native-video-trim'
import { fileAddress } from '../files/fileName'
import { keepFile } from '../files/keepFile'
import { PlatformError } from '../phone/error'
import type { ChangeSpeed } from './changeSpeed.types'

export const changeSpeed: ChangeSpeed = async (address, speed) => {
  try {
    const { duration } = await isValidFile(address)
    const { outputPath } = await trim(address, { startTime: 0, endTime: duration, speed })
    return await keepFile(fileAddress(outputPath), 'video.mp4')
  } catch (cause) {
    throw new PlatformError('failed', 'The speed could not be changed.', { cause })
  }
}
