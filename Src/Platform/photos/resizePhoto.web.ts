import { nameInAddress } from '../files/fileName'
import { readPhoto, writePhoto } from './photoCanvas.web'
import { sizeWithin } from './photoSize'
import type { ResizePhoto } from './resizePhoto.types'

export const resizePhoto: ResizePhoto = async (address, { maxWidth, maxHeight, quality }) => {
  const photo = await readPhoto(address)
  const { width, height } = photo
  const { address: smaller } = await writePhoto(
    photo,
    { x: 0, y: 0, width, height },
    { ...sizeWithin(photo, maxWidth, maxHeight), quality, name: nameInAddress(address) },
  )
  photo.close()
  return smaller
}
