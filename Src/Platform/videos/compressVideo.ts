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
  // Time since the last progress event. Counted by a timer, not read from the clock: otherwise a
  // compression would seem stalled after Android has suspended the app.
  let idleMs = 0
  const looking = setInterval(() => {
    if (idleMs >= STALLED_MS) leave(new Error('The phone gets no further.'))
    idleMs += LOOK_MS
  }, LOOK_MS)
  let work: Promise<string> | undefined
  try {
    // React Native's signals have no `throwIfAborted`.
    if (signal?.aborted) throw new Error('Nobody needs it.')
    signal?.addEventListener('abort', stop)
    // With "auto" the package would ignore the bit rate and choose one itself.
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
    // The package copies the location where the video was filmed: remove it.
    hidePlace(made)
    return await keepFile(made, 'video.mp4')
  } catch (cause) {
    cancel()
    // A cancelled compression often never ends. If it does, delete the file that it has made.
    work?.then(deleteFile, () => {})
    throw new PlatformError('failed', 'The video could not be made smaller.', { cause })
  } finally {
    clearInterval(looking)
    signal?.removeEventListener('abort', stop)
  }
}
