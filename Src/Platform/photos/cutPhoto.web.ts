import { fileNameFromUrl } from '../files/fileName'
import type { CutPhoto } from './cutPhoto.types'
import { readPhoto, writePhoto } from './photoCanvas.web'
import { partInPixels } from './photoSize'

export const cutPhoto: CutPhoto = async (url, part, size) => {
  const photo = await readPhoto(url)
  const pixels = partInPixels(part, photo)
  const { width, height } = size ?? pixels
  const name = fileNameFromUrl(url)
  const saved = await writePhoto(photo, pixels, { width, height, quality: 0.9, name })
  photo.close()
  return { ...saved, kind: 'photo', mimeType: 'image/jpeg', width, height }
}
