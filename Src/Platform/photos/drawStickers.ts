import { type Image, Images } from 'react-native-nitro-image'
import { fileAddress, jpegName, nameInAddress } from '../files/fileName'
import { deleteFile, downloadFile } from '../files/files'
import { keepFile } from '../files/keepFile'
import { PlatformError } from '../phone/error'
import type { DrawStickers } from './drawStickers.types'
import { resizePhoto } from './resizePhoto'
import { inFullSize } from './stickerPlace'

// 36 MB in memory.
const LONGEST_SIDE = 3500

export const drawStickers: DrawStickers = async (address, stickers, shown) => {
  try {
    // The package does not see which way up a photo was taken; this copy lies right.
    const upright = await resizePhoto(address, {
      maxWidth: LONGEST_SIDE,
      maxHeight: LONGEST_SIDE,
      quality: 0.95,
    })
    let photo = await open(upright)
    await deleteFile(upright)
    for (const sticker of stickers) {
      const place = inFullSize(sticker.place, shown, photo)
      const picture = await openSticker(sticker.address)
      const scale = place.side / Math.max(picture.width, picture.height)
      // Turned, it needs a larger box around the same middle.
      const turned = place.angle
        ? await picture.rotateAsync((place.angle * 180) / Math.PI)
        : picture
      const [width, height] = [turned.width * scale, turned.height * scale]
      const left = place.x - width / 2
      const top = place.y - height / 2
      const before = photo
      photo = await before.renderIntoAsync(turned, left, top, width, height)
      // The phone's memory does not wait until somebody tidies up here.
      for (const image of new Set([before, picture, turned])) image.dispose()
    }
    const made = await photo.saveToTemporaryFileAsync('jpg', 90)
    photo.dispose()
    return await keepFile(fileAddress(made), jpegName(nameInAddress(address)))
  } catch (cause) {
    throw new PlatformError('failed', 'The photo could not be saved.', { cause })
  }
}

async function openSticker(address: string): Promise<Image> {
  if (!/^https?:/i.test(address)) return open(address)
  const copy = await downloadFile(address, 'sticker.png')
  try {
    return await open(copy)
  } finally {
    await deleteFile(copy)
  }
}

function open(address: string): Promise<Image> {
  return Images.loadFromFileAsync(decodeURI(address.replace(/^file:\/\//, '')))
}
