import { Image } from 'expo-image'
import { Image as SystemImage } from 'react-native'
import type { Pictures } from './pictures.types'

export const preloadPictures: Pictures['preloadPictures'] = async (urls) => {
  // With an empty list the package's promise never resolves.
  if (urls.length > 0) await Image.prefetch(urls, 'memory-disk').catch(() => false)
}

export const pictureSize: Pictures['pictureSize'] = async (url) => {
  try {
    return await SystemImage.getSize(url)
  } catch {
    return null
  }
}

export const packagedPictureUrl: Pictures['packagedPictureUrl'] = (asset) =>
  SystemImage.resolveAssetSource(asset).uri
