import type { PreloadVideo } from './preloadVideo.types'

/** Loads the video with an invisible element. What it loads stays in the browser's cache. */
export const preloadVideo: PreloadVideo = (source) => {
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
