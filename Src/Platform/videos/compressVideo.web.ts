import { fileInfo } from '../files/files'
import { PlatformError } from '../phone/error'
import type { CompressVideo } from './compressVideo.types'

/** A browser would need as long as the video lasts, so it sends the clip as it is. */
export const compressVideo: CompressVideo = async (address, { onProgress, signal }) => {
  if (signal?.aborted || !(await fileInfo(address))) {
    throw new PlatformError('failed', 'The video could not be made smaller.')
  }
  onProgress?.(1)
  return address
}
