import { jpegName } from '../files/fileName'
import { loadableUrl, saveBlob } from '../files/files.web'
import { PlatformError } from '../phone/error'
import type { Box } from './cropFrame'

/** Reads a photo and turns it upright. */
export async function readPhoto(url: string): Promise<ImageBitmap> {
  try {
    const response = await fetch(loadableUrl(url))
    return await createImageBitmap(await response.blob())
  } catch (cause) {
    throw new PlatformError('failed', 'The photo could not be opened.', { cause })
  }
}

/** Saves a part of a photo as a JPEG, without the camera's metadata. */
export async function writePhoto(
  photo: ImageBitmap,
  area: Box,
  output: {
    width: number
    height: number
    quality: number
    name: string
    /** Draws on top of the photo. */
    paint?(context: CanvasRenderingContext2D): void
  },
): Promise<{ address: string; name: string; size: number }> {
  const canvas = document.createElement('canvas')
  canvas.width = output.width
  canvas.height = output.height
  const context = canvas.getContext('2d')
  if (!context) throw new PlatformError('failed', 'The photo could not be saved.')
  // A white background: transparent parts would turn black in a JPEG.
  context.fillStyle = '#FFFFFF'
  context.fillRect(0, 0, output.width, output.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(
    photo,
    area.x,
    area.y,
    area.width,
    area.height,
    0,
    0,
    output.width,
    output.height,
  )
  output.paint?.(context)
  const blob = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, 'image/jpeg', output.quality),
  )
  if (!blob) throw new PlatformError('failed', 'The photo could not be saved.')
  const name = jpegName(output.name)
  return { address: saveBlob(blob, name), name, size: blob.size }
}
