import { Video } from 'react-native-compressor'
import { deleteFile } from '../files/files'
import { keepFile } from '../files/keepFile'
import { PlatformError } from '../phone/error'
import type { CompressVideo } from './compressVideo.types'
import { hidePlace } from './hidePlace'

const STALLED_MS = 30_000
const LOOK_MS = 5000

export const compressVideo: CompressVideo = async (address, { bitRate, onProgress, signal }) => {
  let cancel = () => {}
  let leave = (_reason: Error) => {}
  const left = new Promise<never>((_, reject) => {
    leave = reject
  })
  const stop = () => leave(new Error('Nobody needs it any more.'))
  // Counted by looks, since the phone may stop the whole app for a while. Progress comes with each frame.
  let idleMs = 0
  const looking = setInterval(() => {
    if (idleMs >= STALLED_MS) leave(new Error('The phone gets no further.'))
    idleMs += LOOK_MS
  }, LOOK_MS)
  let work: Promise<string> | undefined
  try {
    // The toolkit's signals cannot throw by themselves.
    if (signal?.aborted) throw new Error('Nobody needs it.')
    signal?.addEventListener('abort', stop)
    // The other method ignores the bit rate and makes every video small.
    work = Video.compress(
      address,
      {
        compressionMethod: 'manual',
        bitrate: bitRate,
        maxSize: 1280,
        getCancellationId(id) {
          cancel = () => Video.cancelCompression(id)
        },
      },
      (share) => {
        idleMs = 0
        onProgress?.(share)
      },
    )
    const made = await Promise.race([work, left])
    // The package looks for the place wherever a phone may have noted it, and writes it into the copy.
    hidePlace(made)
    return await keepFile(made, 'video.mp4')
  } catch (cause) {
    cancel()
    // A cancelled one often never answers, and one that does has left a file.
    work?.then(deleteFile, () => {})
    throw new PlatformError('failed', 'The video could not be made smaller.', { cause })
  } finally {
    clearInterval(looking)
    signal?.removeEventListener('abort', stop)
  }
}
