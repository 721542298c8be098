import { ImageManipulator } from 'expo-image-manipulator'
import { PlatformError } from '../phone/error'
import { openPhoto, savePhoto } from './photoFile'
import { sizeWithin } from './photoSize'
import type { ResizePhoto } from './resizePhoto.types'

export const resizePhoto: ResizePhoto = async (url, { maxWidth, maxHeight, quality }) => {
  try {
    const photo = await openPhoto(url, maxHeight ? { maxWidth, maxHeight } : { maxWidth })
    const size = sizeWithin(photo, maxWidth, maxHeight)
    const isSmallEnough = size.width === photo.width && size.height === photo.height
    const image = isSmallEnough
      ? photo
      : await ImageManipulator.manipulate(photo).resize(size).renderAsync()
    return (await savePhoto(image, quality, url)).address
  } catch (cause) {
    throw new PlatformError('failed', 'The photo could not be made smaller.', { cause })
  }
}
