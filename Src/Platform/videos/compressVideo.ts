import { Video } from 'react-native-compressor'
import { deleteFile } from '../files/files'
import { moveToCache } from '../files/moveToCache'
import { PlatformError } from '../phone/error'
import type { CompressVideo } from './compressVideo.types'
import { eraseLocation } from './hidePlace'

const STALLED_MS = 30_000
const CHECK_MS = 5000

export const compressVideo: CompressVideo = async (url, { bitRate, onProgress, signal }) => {
  let cancel = () => {}
  let giveUp = (_reason: Error) => {}
  const givenUp = new Promise<never>((_, reject) => {
    giveUp = reject
  })
  const onAbort = () => giveUp(new Error('Nobody needs it any more.'))
  // Time since the last progress event. Counted by a timer, not read from the clock: otherwise a
  // compression would seem stalled after Android has suspended the app.
  let idleMs = 0
  const stallCheck = setInterval(() => {
    if (idleMs >= STALLED_MS) giveUp(new Error('The phone gets no further.'))
    idleMs += CHECK_MS
  }, CHECK_MS)
  let compression: Promise<string> | undefined
  try {
    // React Native's signals have no `throwIfAborted`.
    if (signal?.aborted) throw new Error('Nobody needs it.')
    signal?.addEventListener('abort', onAbort)
    // With "auto" the package would ignore the bit rate and choose one itself.
    compression = Video.compress(
      url,
      {
        compressionMethod: 'manual',
        bitrate: bitRate,
        maxSize: 1280,
        getCancellationId(id) {
          cancel = () => Video.cancelCompression(id)
        },
      },
      (progress) => {
        idleMs = 0
        onProgress?.(progress)
      },
    )
    const compressed = await Promise.race([compression, givenUp])
    // The package copies the location where the video was filmed: remove it.
    eraseLocation(compressed)
    return await moveToCache(compressed, 'video.mp4')
  } catch (cause) {
    cancel()
    // A cancelled compression often never ends. If it does, delete the file that it has made.
    compression?.then(deleteFile, () => {})
    throw new PlatformError('failed', 'The video could not be made smaller.', { cause })
  } finally {
    clearInterval(stallCheck)
    signal?.removeEventListener('abort', onAbort)
  }
}
