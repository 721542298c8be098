import { loadableUrl } from '../files/files'

const MAX_LOADING_MS = 20_000

/** Loads a video without showing it. Resolves once its duration and size are known. */
export function openVideo(url: string): Promise<HTMLVideoElement> {
  return new Promise((resolve, reject) => {
    const video = document.createElement('video')
    const fail = () => reject(video.error ?? new Error('The video does not load.'))
    const timeout = setTimeout(fail, MAX_LOADING_MS)
    video.preload = 'auto'
    video.crossOrigin = 'anonymous'
    video.playsInline = true
    video.onerror = () => {
      clearTimeout(timeout)
      fail()
    }
    video.onloadedmetadata = video.ondurationchange = () => {
      if (video.readyState === HTMLMediaElement.HAVE_NOTHING) return
      // A recorded file has no duration until one seeks its end.
      if (!Number.isFinite(video.duration)) {
        video.currentTime = Number.MAX_SAFE_INTEGER
        return
      }
      clearTimeout(timeout)
      video.onloadedmetadata = video.ondurationchange = null
      resolve(video)
    }
    video.src = loadableUrl(url)
  })
}

export function seekVideo(video: HTMLVideoElement, sec: number): Promise<void> {
  return new Promise((resolve, reject) => {
    // At the same position the browser would send no `seeked` event.
    if (Math.abs(video.currentTime - sec) < 0.001 && video.readyState >= 2) return resolve()
    video.onseeked = () => resolve()
    video.onerror = () => reject(video.error)
    video.currentTime = sec
  })
}

export function closeVideo(video: HTMLVideoElement): void {
  video.onerror = null
  video.removeAttribute('src')
  video.load()
}
