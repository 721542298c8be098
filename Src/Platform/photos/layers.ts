import { type Image, Images } from 'react-native-nitro-image'

export const openImage = (url: string): Promise<Image> =>
  Images.loadFromFileAsync(decodeURI(url.replace(/^file:\/\//, '')))

/** Returns a copy of `background` with the picture drawn on it, centred at `centre`. */
export function drawInto(
  background: Image,
  picture: Image,
  centre: { x: number; y: number },
  scale = 1,
): Promise<Image> {
  const left = centre.x - (picture.width * scale) / 2
  const top = centre.y - (picture.height * scale) / 2
  // react-native-nitro-image 0.14.0 expects the right and bottom edges, though it documents width
  // and height. package.json pins this version: check this code before an update.
  const [right, bottom] = [left + picture.width * scale, top + picture.height * scale]
  return background.renderIntoAsync(picture, left, top, right, bottom)
}
