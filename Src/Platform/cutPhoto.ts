import { Image } from 'expo-image'
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import type { CutPhoto } from './cutPhoto.types'
import { PlatformError } from './error'
import { jpegName, nameInAddress } from './fileName'
import { fileInfo } from './files'
import { keepFile } from './keepFile'
import { partInPixels } from './photoSize'

// 36 MB in memory; the photo of a good camera takes 200 MB.
const LONGEST_SIDE = 3500

export const cutPhoto: CutPhoto = async (address, part, size) => {
  try {
    // No larger than it takes for the part to have its size.
    const needed = size
      ? Math.max(size.width / part.width, size.height / part.height)
      : LONGEST_SIDE
    const longest = Math.min(LONGEST_SIDE, Math.ceil(needed))
    const photo = await Image.loadAsync({ uri: address }, { maxWidth: longest, maxHeight: longest })
    const { x, y, ...pixels } = partInPixels(part, photo)
    const work = ImageManipulator.manipulate(photo).crop({ originX: x, originY: y, ...pixels })
    const image = await (size ? work.resize(size) : work).renderAsync()
    const { uri, width, height } = await image.saveAsync({ compress: 0.9, format: SaveFormat.JPEG })
    image.release()
    photo.release()
    const name = jpegName(nameInAddress(address))
    const kept = await keepFile(uri, name)
    const bytes = (await fileInfo(kept))?.size ?? 0
    return {
      address: kept,
      kind: 'photo',
      mimeType: 'image/jpeg',
      name,
      size: bytes,
      width,
      height,
    }
  } catch (cause) {
    throw new PlatformError('failed', 'The photo could not be saved.', { cause })
  }
}
