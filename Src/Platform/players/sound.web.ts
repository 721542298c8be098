import { pictureUrl } from '../photos/pictures.web'
import type { LoadSound } from './sound.types'

export type { Sound } from './sound.types'

const MAX_LOADING_MS = 20_000

export const loadSound: LoadSound = (source) => {
  const audio = new Audio()
  let isReleased = false
  let onEnd: ((finished: boolean) => void) | undefined
  const reportFinished = (finished: boolean) => {
    const notify = onEnd
    onEnd = undefined
    notify?.(finished)
  }

  let resolveReady: (info: { durationSec: number } | null) => void = () => {}
  const ready = new Promise<{ durationSec: number } | null>((resolve) => {
    const timeout = setTimeout(() => resolveReady(null), MAX_LOADING_MS)
    resolveReady = (info) => {
      clearTimeout(timeout)
      resolve(info)
    }
  })
  audio.onloadedmetadata = () => resolveReady({ durationSec: audio.duration })
  audio.onended = () => reportFinished(true)
  audio.onerror = () => {
    resolveReady(null)
    reportFinished(false)
  }
  audio.preload = 'auto'
  audio.src = pictureUrl(source)

  return {
    ready,
    play(onFinish) {
      reportFinished(false)
      if (isReleased) return onFinish?.(false)
      onEnd = onFinish
      audio.play().catch((error: DOMException) => {
        // AbortError: the sound was paused before it had started, which is not its end.
        if (error.name !== 'AbortError' && onEnd === onFinish) reportFinished(false)
      })
    },
    pause: () => audio.pause(),
    stop() {
      audio.pause()
      audio.currentTime = 0
      reportFinished(false)
    },
    seek(sec) {
      audio.currentTime = sec
    },
    position: () => audio.currentTime,
    setVolume(level) {
      audio.volume = level
    },
    release() {
      if (isReleased) return
      isReleased = true
      audio.pause()
      audio.onerror = null
      audio.removeAttribute('src')
      // Without a source, `load` frees the memory of the old one.
      audio.load()
      resolveReady(null)
      reportFinished(false)
    },
  }
}
