import { nameInAddress } from '../files/fileName'
import { PlatformError } from '../phone/error'
import { readPhoto, writePhoto } from './photoCanvas.web'
import { sizeWithin } from './photoSize'
import { pictureSize } from './pictures.web'
import type { ResizePhoto } from './resizePhoto.types'

export const resizePhoto: ResizePhoto = async (address, { maxWidth, maxHeight, quality }) => {
  const whole = await pictureSize(address)
  if (!whole) throw new PlatformError('failed', 'The photo could not be opened.')
  const size = sizeWithin(whole, maxWidth, maxHeight)
  const photo = await readPhoto(address, size)
  const { address: smaller } = await writePhoto(
    photo,
    { x: 0, y: 0, ...size },
    { ...size, quality, name: nameInAddress(address) },
  )
  photo.close()
  return smaller
}
