import { displayUri, fileBlob } from '../files/files.web'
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

function sizeAt(url: string): ReturnType<Pictures['pictureSize']> {
  return new Promise((resolve) => {
    const image = new Image()
    image.onload = () => resolve({ width: image.naturalWidth, height: image.naturalHeight })
    image.onerror = () => resolve(null)
    image.src = url
  })
}

const HEAD_BYTES = 128 * 1024

/** The head of a file says it nearly always: the page would stand still while it takes in ten photos. */
export const pictureSize: Pictures['pictureSize'] = async (address) => {
  const file = fileBlob(address)
  if (file && file.size > HEAD_BYTES) {
    const head = URL.createObjectURL(file.slice(0, HEAD_BYTES, file.type))
    const size = await sizeAt(head)
    URL.revokeObjectURL(head)
    if (size) return size
  }
  return sizeAt(displayUri(address))
}

export const packagedPicture: Pictures['packagedPicture'] = pictureAddress
