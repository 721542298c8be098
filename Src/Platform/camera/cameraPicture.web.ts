import type { CameraInfo } from './Camera.types'

export const WIDTH = 720
export const HEIGHT = 1280

/** Draws the camera's frame cropped to portrait, as on a phone. Zooming crops it further. */
export function drawCameraFrame(
  context: CanvasRenderingContext2D,
  video: HTMLVideoElement,
  zoom: number,
): void {
  const { videoWidth, videoHeight } = video
  const scale = Math.min(videoWidth / WIDTH, videoHeight / HEIGHT) / Math.max(1, zoom)
  const [width, height] = [WIDTH * scale, HEIGHT * scale]
  const [left, top] = [(videoWidth - width) / 2, (videoHeight - height) / 2]
  context.drawImage(video, left, top, width, height, 0, 0, WIDTH, HEIGHT)
}

/** Labels the picture of a browser's fake camera, as front and back look alike. */
export function labelSide(context: CanvasRenderingContext2D, side: CameraInfo['side']): void {
  context.fillStyle = side === 'back' ? '#1D4ED8' : '#C2410C'
  context.fillRect(0, HEIGHT - 160, WIDTH, 100)
  context.fillStyle = '#FFFFFF'
  context.font = '600 56px system-ui'
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.fillText(side, WIDTH / 2, HEIGHT - 110)
}
