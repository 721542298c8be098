import { jpegName, nameInAddress } from '../files/fileName'
import { addFile, displayUri } from '../files/files.web'
import { PlatformError } from '../phone/error'
import type { ShrinkOrder } from './photoShrinker.web'
import { sizeWithin } from './photoSize'
import { pictureSize } from './pictures.web'
import type { ResizePhoto } from './resizePhoto.types'

/** Shrinks in a worker, so that the page does not freeze. Ending the worker frees its memory. */
async function shrunk(order: ShrinkOrder): Promise<Blob | null> {
  const worker = new Worker(new URL('./photoShrinker', window.location.href))
  try {
    return await new Promise((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<Blob | null>) => resolve(data)
      worker.onerror = reject
      worker.postMessage(order)
    })
  } finally {
    worker.terminate()
  }
}

export const resizePhoto: ResizePhoto = async (address, { maxWidth, maxHeight, quality }) => {
  const whole = await pictureSize(address)
  if (!whole) throw new PlatformError('failed', 'The photo could not be opened.')
  const photo = await (await fetch(displayUri(address))).blob()
  const smaller = await shrunk({ photo, ...sizeWithin(whole, maxWidth, maxHeight), quality })
  if (!smaller) throw new PlatformError('failed', 'The photo could not be made smaller.')
  return addFile(smaller, jpegName(nameInAddress(address)))
}
