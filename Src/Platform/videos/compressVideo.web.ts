import { fileInfo } from '../files/files'
import { PlatformError } from '../phone/error'
import type { CompressVideo } from './compressVideo.types'

/** Returns the original: compressing it in a browser would take as long as playing it. */
export const compressVideo: CompressVideo = async (url, { onProgress, signal }) => {
  if (signal?.aborted || !(await fileInfo(url))) {
    throw new PlatformError('failed', 'The video could not be made smaller.')
  }
  onProgress?.(1)
  return url
}
