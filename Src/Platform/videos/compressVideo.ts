import { Video } from 'react-native-compressor'
import { keepFile } from '../files/keepFile'
import { PlatformError } from '../phone/error'
import type { CompressVideo } from './compressVideo.types'

export const compressVideo: CompressVideo = async (address, { bitRate, onProgress, signal }) => {
  let cancel = () => {}
  const stop = () => cancel()
  try {
    signal?.throwIfAborted()
    signal?.addEventListener('abort', stop)
    // The other method ignores the bit rate and makes every video small.
    const made = await Video.compress(
      address,
      {
        compressionMethod: 'manual',
        bitrate: bitRate,
        maxSize: 1280,
        getCancellationId(id) {
          cancel = () => Video.cancelCompression(id)
        },
      },
      onProgress,
    )
    return await keepFile(made, 'video.mp4')
  } catch (cause) {
    throw new PlatformError('failed', 'The video could not be made smaller.', { cause })
  } finally {
    signal?.removeEventListener('abort', stop)
  }
}
