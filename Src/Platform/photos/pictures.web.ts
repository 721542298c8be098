import { fileBlob, loadableUrl } from '../files/files.web'
import type { PackagedPicture } from './Picture.types'
import type { Pictures } from './pictures.types'

/** The URL of a picture. In a browser, pictures packaged with the app are `{ uri }` or a URL. */
export function pictureUrl(source: string | PackagedPicture): string {
  if (typeof source === 'string') return loadableUrl(source)
  return (source as unknown as { uri: string }).uri
}

async function loadImage(url: string): Promise<HTMLImageElement | null> {
  const image = new Image()
  image.src = loadableUrl(url)
  try {
    await image.decode()
    return image
  } catch {
    return null
  }
}

export const preloadPictures: Pictures['preloadPictures'] = async (urls) => {
  await Promise.all(urls.map(loadImage))
}

function measureImage(url: string): ReturnType<Pictures['pictureSize']> {
  return new Promise((resolve) => {
    const image = new Image()
    image.onload = () => resolve({ width: image.naturalWidth, height: image.naturalHeight })
    image.onerror = () => resolve(null)
    image.src = url
  })
}

const HEAD_BYTES = 128 * 1024

/**
 * Tries the beginning of a large file first, which nearly always contains the dimensions: reading
 * ten whole photos would freeze the page.
 */
export const pictureSize: Pictures['pictureSize'] = async (url) => {
  const file = fileBlob(url)
  if (file && file.size > HEAD_BYTES) {
    const headUrl = URL.createObjectURL(file.slice(0, HEAD_BYTES, file.type))
    const size = await measureImage(headUrl)
    URL.revokeObjectURL(headUrl)
    if (size) return size
  }
  return measureImage(loadableUrl(url))
}

export const packagedPictureUrl: Pictures['packagedPictureUrl'] = pictureUrl
