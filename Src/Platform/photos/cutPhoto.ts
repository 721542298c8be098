import { ImageManipulator } from 'expo-image-manipulator'
import { fileInfo } from '../files/files'
import { PlatformError } from '../phone/error'
import type { CutPhoto } from './cutPhoto.types'
import { openPhoto, savePhoto } from './photoFile'
import { partInPixels } from './photoSize'

// In pixels. A 4:3 photo of this size takes about 36 MB of memory.
const LONGEST_SIDE = 3500

export const cutPhoto: CutPhoto = async (address, part, size) => {
  try {
    const needed = size
      ? Math.max(size.width / part.width, size.height / part.height)
      : LONGEST_SIDE
    const longest = Math.min(LONGEST_SIDE, Math.ceil(needed))
    const photo = await openPhoto(address, { maxWidth: longest, maxHeight: longest })
    const { x, y, ...pixels } = partInPixels(part, photo)
    const work = ImageManipulator.manipulate(photo).crop({ originX: x, originY: y, ...pixels })
    const image = await (size ? work.resize(size) : work).renderAsync()
    photo.release()
    const saved = await savePhoto(image, 0.9, address)
    const bytes = (await fileInfo(saved.address))?.size ?? 0
    return { ...saved, kind: 'photo', mimeType: 'image/jpeg', size: bytes }
  } catch (cause) {
    throw new PlatformError('failed', 'The photo could not be saved.', { cause })
  }
}
