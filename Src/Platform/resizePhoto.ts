import { Image } from 'expo-image'
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import { PlatformError } from './error'
import { keepFile } from './keepFile'
import type { ResizePhoto } from './resizePhoto.types'

export const resizePhoto: ResizePhoto = async (address, { maxWidth, maxHeight, quality }) => {
  try {
    // Loaded at its final size: a photo of a good camera takes 200 MB in full.
    const limits = maxHeight === undefined ? { maxWidth } : { maxWidth, maxHeight }
    const photo = await Image.loadAsync({ uri: address }, limits)
    const image = await ImageManipulator.manipulate(photo).renderAsync()
    const { uri } = await image.saveAsync({ compress: quality, format: SaveFormat.JPEG })
    image.release()
    photo.release()
    return await keepFile(uri)
  } catch (cause) {
    throw new PlatformError('failed', 'The photo could not be made smaller.', { cause })
  }
}
