import { fileNameFromUrl } from '../files/fileName'
import type { DrawStickers } from './drawStickers.types'
import { readPhoto, writePhoto } from './photoCanvas.web'
import { scaleToFullSize } from './stickerPlace'

export const drawStickers: DrawStickers = async (url, stickers, shownSize) => {
  const photo = await readPhoto(url)
  const pictures = await Promise.all(
    stickers.map(async ({ url: stickerUrl, placement }) => ({
      picture: await readPhoto(stickerUrl),
      placement: scaleToFullSize(placement, shownSize, photo),
    })),
  )
  const { width, height } = photo
  const saved = await writePhoto(
    photo,
    { x: 0, y: 0, width, height },
    {
      width,
      height,
      quality: 0.9,
      name: fileNameFromUrl(url),
      paint(context) {
        for (const { picture, placement } of pictures) {
          const scale = placement.side / Math.max(picture.width, picture.height)
          const [drawnWidth, drawnHeight] = [picture.width * scale, picture.height * scale]
          context.setTransform(1, 0, 0, 1, placement.x, placement.y)
          context.rotate(placement.angle)
          context.drawImage(picture, -drawnWidth / 2, -drawnHeight / 2, drawnWidth, drawnHeight)
        }
      },
    },
  )
  for (const { picture } of pictures) picture.close()
  photo.close()
  return saved.address
}
