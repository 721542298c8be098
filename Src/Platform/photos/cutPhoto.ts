import { ImageManipulator } from 'expo-image-manipulator'
import { fileInfo } from '../files/files'
import { PlatformError } from '../phone/error'
import type { CutPhoto } from './cutPhoto.types'
import { openPhoto, savePhoto } from './photoFile'
import { partInPixels } from './photoSize'

// In pixels. A 4:3 photo of this size takes about 36 MB of memory.
const MAX_SIDE = 3500

/** Loads the photo only as large as needed for the part to fill `size`. */
export const cutPhoto: CutPhoto = async (url, part, size) => {
  try {
    const neededPhotoSide = size
      ? Math.max(size.width / part.width, size.height / part.height)
      : MAX_SIDE
    const maxSide = Math.min(MAX_SIDE, Math.ceil(neededPhotoSide))
    const photo = await openPhoto(url, { maxWidth: maxSide, maxHeight: maxSide })
    const { x, y, ...cropSize } = partInPixels(part, photo)
    const crop = ImageManipulator.manipulate(photo).crop({ originX: x, originY: y, ...cropSize })
    const image = await (size ? crop.resize(size) : crop).renderAsync()
    photo.release()
    const saved = await savePhoto(image, 0.9, url)
    const fileSize = (await fileInfo(saved.address))?.size ?? 0
    return { ...saved, kind: 'photo', mimeType: 'image/jpeg', size: fileSize }
  } catch (cause) {
    throw new PlatformError('failed', 'The photo could not be saved.', { cause })
  }
}
