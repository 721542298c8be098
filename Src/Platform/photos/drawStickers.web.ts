import { nameInAddress } from '../files/fileName'
import type { DrawStickers } from './drawStickers.types'
import { readPhoto, writePhoto } from './photoCanvas.web'
import { inFullSize } from './stickerPlace'

export const drawStickers: DrawStickers = async (address, stickers, shown) => {
  const photo = await readPhoto(address)
  const pictures = await Promise.all(
    stickers.map(async ({ address: picture, place }) => ({
      picture: await readPhoto(picture),
      place: inFullSize(place, shown, photo),
    })),
  )
  const { width, height } = photo
  const written = await writePhoto(
    photo,
    { x: 0, y: 0, width, height },
    {
      width,
      height,
      quality: 0.9,
      name: nameInAddress(address),
      paint(context) {
        for (const { picture, place } of pictures) {
          const scale = place.side / Math.max(picture.width, picture.height)
          const [wide, high] = [picture.width * scale, picture.height * scale]
          context.setTransform(1, 0, 0, 1, place.x, place.y)
          context.rotate(place.angle)
          context.drawImage(picture, -wide / 2, -high / 2, wide, high)
        }
      },
    },
  )
  for (const { picture } of pictures) picture.close()
  photo.close()
  return written.address
}
