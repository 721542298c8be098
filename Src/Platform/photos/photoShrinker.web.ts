/** A message from the page to this worker. The reply is the new JPEG, or `null` on failure. */
export interface ShrinkRequest {
  photo: Blob
  width: number
  height: number
  quality: number
}

async function shrink({ photo, width, height, quality }: ShrinkRequest): Promise<Blob> {
  const picture = await createImageBitmap(photo, {
    resizeWidth: width,
    resizeHeight: height,
    resizeQuality: 'high',
  })
  // A white background: transparent parts would turn black in a JPEG.
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('There is nothing to draw on.')
  context.fillStyle = '#FFFFFF'
  context.fillRect(0, 0, width, height)
  context.drawImage(picture, 0, 0)
  return canvas.convertToBlob({ type: 'image/jpeg', quality })
}

self.onmessage = async ({ data }: MessageEvent<ShrinkRequest>) => {
  self.postMessage(await shrink(data).catch(() => null))
}
