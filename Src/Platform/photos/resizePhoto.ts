import { ImageManipulator } from 'expo-image-manipulator'
import { PlatformError } from '../phone/error'
import { openPhoto, savePhoto } from './photoFile'
import { sizeWithin } from './photoSize'
import type { ResizePhoto } from './resizePhoto.types'

export const resizePhoto: ResizePhoto = async (address, { maxWidth, maxHeight, quality }) => {
  try {
    const photo = await openPhoto(address, maxHeight ? { maxWidth, maxHeight } : { maxWidth })
    const size = sizeWithin(photo, maxWidth, maxHeight)
    const fits = size.width === photo.width && size.height === photo.height
    const image = fits ? photo : await ImageManipulator.manipulate(photo).resize(size).renderAsync()
    return (await savePhoto(image, quality, address)).address
  } catch (cause) {
    throw new PlatformError('failed', 'The photo could not be made smaller.', { cause })
  }
}
