import { nameInAddress } from '../files/fileName'
import type { CutPhoto } from './cutPhoto.types'
import { readPhoto, writePhoto } from './photoCanvas.web'
import { partInPixels } from './photoSize'

export const cutPhoto: CutPhoto = async (address, part, size) => {
  const photo = await readPhoto(address)
  const pixels = partInPixels(part, photo)
  const { width, height } = size ?? pixels
  const name = nameInAddress(address)
  const written = await writePhoto(photo, pixels, { width, height, quality: 0.9, name })
  photo.close()
  return { ...written, kind: 'photo', mimeType: 'image/jpeg', width, height }
}
