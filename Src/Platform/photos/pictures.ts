import { Image } from 'expo-image'
import { Image as SystemImage } from 'react-native'
import type { Pictures } from './pictures.types'

export const preloadPictures: Pictures['preloadPictures'] = async (addresses) => {
  // With an empty list the package's promise never resolves.
  if (addresses.length > 0) await Image.prefetch(addresses, 'memory-disk').catch(() => false)
}

export const pictureSize: Pictures['pictureSize'] = async (address) => {
  try {
    return await SystemImage.getSize(address)
  } catch {
    return null
  }
}

export const packagedPicture: Pictures['packagedPicture'] = (asset) =>
  SystemImage.resolveAssetSource(asset).uri
