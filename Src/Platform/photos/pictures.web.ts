import { displayUri } from '../files/files'
import type { PackagedPicture } from './Picture.types'
import type { Pictures } from './pictures.types'

/** In a browser a packaged picture is its address, or a record that holds it. */
export function pictureAddress(source: string | PackagedPicture): string {
  if (typeof source === 'string') return displayUri(source)
  return (source as unknown as { uri: string }).uri
}

async function load(address: string): Promise<HTMLImageElement | null> {
  const image = new Image()
  image.src = displayUri(address)
  try {
    await image.decode()
    return image
  } catch {
    return null
  }
}

export const preloadPictures: Pictures['preloadPictures'] = async (addresses) => {
  await Promise.all(addresses.map(load))
}

/** The head of a file says it: decoding ten photos of a camera for it would take half a gigabyte. */
export const pictureSize: Pictures['pictureSize'] = (address) =>
  new Promise((resolve) => {
    const image = new Image()
    image.onload = () => resolve({ width: image.naturalWidth, height: image.naturalHeight })
    image.onerror = () => resolve(null)
    image.src = displayUri(address)
  })

export const packagedPicture: Pictures['packagedPicture'] = pictureAddress
