import { createVideoPlayer } from 'expo-video'
import type { WarmVideo } from './warmVideo.types'

const AHEAD_SEC = 3
const LONGEST_MS = 8000

/** Loads the video with an invisible player, into the cache that a `Video` with `cached` uses. */
export const warmVideo: WarmVideo = (source) => {
  if (!/^https?:/i.test(source)) return () => {}
  try {
    const player = createVideoPlayer(null)
    player.muted = true
    player.bufferOptions = { preferredForwardBufferDuration: AHEAD_SEC }
    player.replaceAsync({ uri: source, useCaching: true }).catch(() => {})
    let released = false
    const end = () => {
      if (released) return
      released = true
      clearTimeout(late)
      player.release()
    }
    const late = setTimeout(end, LONGEST_MS)
    return end
  } catch {
    return () => {}
  }
}
