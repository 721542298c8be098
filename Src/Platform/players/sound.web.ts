import { pictureAddress } from '../photos/pictures.web'
import type { LoadSound } from './sound.types'

export type { Sound } from './sound.types'

const LOADING_MS = 20_000

export const loadSound: LoadSound = (source) => {
  const audio = new Audio()
  let released = false
  let onEnd: ((finished: boolean) => void) | undefined
  const finish = (finished: boolean) => {
    const notify = onEnd
    onEnd = undefined
    notify?.(finished)
  }

  let settle: (facts: { durationSec: number } | null) => void = () => {}
  const ready = new Promise<{ durationSec: number } | null>((resolve) => {
    const late = setTimeout(() => settle(null), LOADING_MS)
    settle = (facts) => {
      clearTimeout(late)
      resolve(facts)
    }
  })
  audio.onloadedmetadata = () => settle({ durationSec: audio.duration })
  audio.onended = () => finish(true)
  audio.onerror = () => {
    settle(null)
    finish(false)
  }
  audio.preload = 'auto'
  audio.src = pictureAddress(source)

  return {
    ready,
    play(onFinish) {
      finish(false)
      if (released) return onFinish?.(false)
      onEnd = onFinish
      audio.play().catch((error: DOMException) => {
        // AbortError: the sound was paused before it had started, which is not its end.
        if (error.name !== 'AbortError' && onEnd === onFinish) finish(false)
      })
    },
    pause: () => audio.pause(),
    stop() {
      audio.pause()
      audio.currentTime = 0
      finish(false)
    },
    seek(sec) {
      audio.currentTime = sec
    },
    position: () => audio.currentTime,
    volume(level) {
      audio.volume = level
    },
    release() {
      if (released) return
      released = true
      audio.pause()
      audio.onerror = null
      audio.removeAttribute('src')
      audio.load()
      settle(null)
      finish(false)
    },
  }
}
