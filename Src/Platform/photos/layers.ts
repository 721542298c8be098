import { type Image, Images } from 'react-native-nitro-image'

export const openImage = (address: string): Promise<Image> =>
  Images.loadFromFileAsync(decodeURI(address.replace(/^file:\/\//, '')))

/** A copy of `ground` with the picture on it. */
export function drawInto(
  ground: Image,
  picture: Image,
  middle: { x: number; y: number },
  scale = 1,
): Promise<Image> {
  const left = middle.x - (picture.width * scale) / 2
  const top = middle.y - (picture.height * scale) / 2
  // react-native-nitro-image 0.14.0 takes the right and the bottom edge where its own text has the width
  // and the height. package.json holds it at this version: look here before a newer one comes.
  const [right, bottom] = [left + picture.width * scale, top + picture.height * scale]
  return ground.renderIntoAsync(picture, left, top, right, bottom)
}
