import { Image } from 'expo-image'
import { ImageManipulator, type ImageRef, SaveFormat } from 'expo-image-manipulator'
import { jpegName, nameInAddress } from '../files/fileName'
import { keepFile } from '../files/keepFile'

/** Upright and no larger than needed: in full, a photo of a good camera takes 200 MB of memory. */
export async function openPhoto(
  address: string,
  limits: { maxWidth: number; maxHeight?: number },
): Promise<ImageRef> {
  const photo = await Image.loadAsync({ uri: address }, limits)
  // Only the first frame of a moving picture can be changed, and only this package reads that.
  const image = await ImageManipulator.manipulate(photo.isAnimated ? address : photo).renderAsync()
  photo.release()
  return image
}

/** As a JPEG among our own copies, without anything the camera wrote into the photo. */
export async function savePhoto(image: ImageRef, quality: number, from: string) {
  const { uri, width, height } = await image.saveAsync({
    compress: quality,
    format: SaveFormat.JPEG,
  })
  image.release()
  const name = jpegName(nameInAddress(from))
  return { address: await keepFile(uri, name), name, width, height }
}
