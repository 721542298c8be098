import type { WarmVideo } from './warmVideo.types'

/** The browser's cache keeps what an unseen element loads. */
export const warmVideo: WarmVideo = (source) => {
  if (!/^https?:/i.test(source)) return () => {}
  const video = document.createElement('video')
  video.preload = 'auto'
  video.muted = true
  video.src = source
  return () => {
    video.removeAttribute('src')
    video.load()
  }
}
