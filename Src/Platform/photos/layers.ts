import { type Image, Images } from 'react-native-nitro-image'

export const openImage = (address: string): Promise<Image> =>
  Images.loadFromFileAsync(decodeURI(address.replace(/^file:\/\//, '')))

/** Returns a copy of `ground` with the picture drawn on it, centred at `middle`. */
export function drawInto(
  ground: Image,
  picture: Image,
  middle: { x: number; y: number },
  scale = 1,
): Promise<Image> {
  const left = middle.x - (picture.width * scale) / 2
  const top = middle.y - (picture.height * scale) / 2
  // react-native-nitro-image 0.14.0 expects the right and bottom edges, though it documents width
  // and height. package.json pins this version: check this code before an update.
  const [right, bottom] = [left + picture.width * scale, top + picture.height * scale]
  return ground.renderIntoAsync(picture, left, top, right, bottom)
}
