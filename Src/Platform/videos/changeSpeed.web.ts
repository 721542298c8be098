import { PlatformError } from '../phone/error'
import type { ChangeSpeed } from './changeSpeed.types'
import { recordPlayback } from './recordPlayback.web'

export const changeSpeed: ChangeSpeed = async (url, speed) => {
  try {
    return (await recordPlayback(url, { speed })).address
  } catch (cause) {
    throw new PlatformError('failed', 'The speed could not be changed.', { cause })
  }
}
