import { createAudioPlayer, setAudioModeAsync } from 'expo-audio'
import { loadableUrl } from '../files/files'
import { appState, onAppState } from '../frame/appState'
import type { LoadSound } from './sound.types'

export type { Sound } from './sound.types'

const MAX_LOADING_MS = 20_000
let isMixing = false

/** Lets the user's music play on while the app plays a sound. */
function mixWithOthers() {
  if (isMixing) return
  isMixing = true
  setAudioModeAsync({ interruptionMode: 'mixWithOthers', playsInSilentMode: true }).catch(() => {
    isMixing = false
  })
}

export const loadSound: LoadSound = (source) => {
  mixWithOthers()
  const player = createAudioPlayer(typeof source === 'number' ? source : loadableUrl(source))
  let isReleased = false
  let hasEnded = false
  let shouldPlay = false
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
  const subscription = player.addListener('playbackStatusUpdate', (status) => {
    if (status.isLoaded) resolveReady({ durationSec: status.duration })
    if (status.error) {
      resolveReady(null)
      reportFinished(false)
    }
    if (status.didJustFinish) {
      hasEnded = true
      shouldPlay = false
      // Otherwise the sound would play again as soon as `seek` returns to its start.
      player.pause()
      reportFinished(true)
    }
  })
  const updatePlayback = () => {
    if (shouldPlay && appState() !== 'background') player.play()
    else player.pause()
  }
  // Corrects two faults of the package: a sound that is still loading starts in the background, and
  // a sound that was stopped in the background resumes when the app returns.
  const unsubscribe = onAppState(updatePlayback)
  const seek = (sec: number) => {
    hasEnded = false
    player.seekTo(sec).catch(() => {})
  }

  return {
    ready,
    play(onFinish) {
      reportFinished(false)
      if (isReleased) return onFinish?.(false)
      onEnd = onFinish
      shouldPlay = true
      if (hasEnded) seek(0)
      updatePlayback()
    },
    pause() {
      shouldPlay = false
      if (!isReleased) player.pause()
    },
    stop() {
      if (isReleased) return
      shouldPlay = false
      player.pause()
      seek(0)
      reportFinished(false)
    },
    seek(sec) {
      if (!isReleased) seek(sec)
    },
    position: () => (isReleased ? 0 : player.currentTime),
    setVolume(level) {
      if (!isReleased) player.volume = level
    },
    release() {
      if (isReleased) return
      isReleased = true
      subscription.remove()
      unsubscribe()
      // `remove` does not stop the sound.
      player.pause()
      player.remove()
      player.release()
      resolveReady(null)
      reportFinished(false)
    },
  }
}
