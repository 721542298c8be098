import { fileNameFromUrl, jpegName } from '../files/fileName'
import { loadableUrl, saveBlob } from '../files/files.web'
import { PlatformError } from '../phone/error'
import type { ShrinkRequest } from './photoShrinker.web'
import { sizeWithin } from './photoSize'
import { pictureSize } from './pictures.web'
import type { ResizePhoto } from './resizePhoto.types'

/** Shrinks in a worker, so that the page does not freeze. Ending the worker frees its memory. */
async function shrinkInWorker(request: ShrinkRequest): Promise<Blob | null> {
  const worker = new Worker(new URL('./photoShrinker', window.location.href))
  try {
    return await new Promise((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<Blob | null>) => resolve(data)
      worker.onerror = reject
      worker.postMessage(request)
    })
  } finally {
    worker.terminate()
  }
}

export const resizePhoto: ResizePhoto = async (url, { maxWidth, maxHeight, quality }) => {
  const fullSize = await pictureSize(url)
  if (!fullSize) throw new PlatformError('failed', 'The photo could not be opened.')
  const photo = await (await fetch(loadableUrl(url))).blob()
  const resized = await shrinkInWorker({
    photo,
    ...sizeWithin(fullSize, maxWidth, maxHeight),
    quality,
  })
  if (!resized) throw new PlatformError('failed', 'The photo could not be made smaller.')
  return saveBlob(resized, jpegName(fileNameFromUrl(url)))
}
