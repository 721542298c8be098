import { createVideoPlayer } from 'expo-video'
import type { PreloadVideo } from './preloadVideo.types'

const AHEAD_SEC = 3
const MAX_LOADING_MS = 8000

/** Loads the video with an invisible player, into the cache that a `Video` with `cached` uses. */
export const preloadVideo: PreloadVideo = (source) => {
  if (!/^https?:/i.test(source)) return () => {}
  try {
    const player = createVideoPlayer(null)
    player.muted = true
    player.bufferOptions = { preferredForwardBufferDuration: AHEAD_SEC }
    player.replaceAsync({ uri: source, useCaching: true }).catch(() => {})
    let isReleased = false
    const stop = () => {
      if (isReleased) return
      isReleased = true
      clearTimeout(timeout)
      player.release()
    }
    const timeout = setTimeout(stop, MAX_LOADING_MS)
    return stop
  } catch {
    return () => {}
  }
}
