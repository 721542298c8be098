import { createAudioPlayer, setAudioModeAsync } from 'expo-audio'
import { displayUri } from '../files/files'
import { appState, onAppState } from '../frame/appState'
import type { LoadSound } from './sound.types'

export type { Sound } from './sound.types'

const LOADING_MS = 20_000
let mixing = false

/** Lets the user's music play on while the app plays a sound. */
function mixWithOthers() {
  if (mixing) return
  mixing = true
  setAudioModeAsync({ interruptionMode: 'mixWithOthers', playsInSilentMode: true }).catch(() => {
    mixing = false
  })
}

export const loadSound: LoadSound = (source) => {
  mixWithOthers()
  const player = createAudioPlayer(typeof source === 'number' ? source : displayUri(source))
  let released = false
  let ended = false
  let isWanted = false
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
  const listening = player.addListener('playbackStatusUpdate', (status) => {
    if (status.isLoaded) settle({ durationSec: status.duration })
    if (status.error) {
      settle(null)
      finish(false)
    }
    if (status.didJustFinish) {
      ended = true
      isWanted = false
      // Otherwise the sound would play again as soon as `seek` returns to its start.
      player.pause()
      finish(true)
    }
  })
  const follow = () => {
    if (isWanted && appState() !== 'background') player.play()
    else player.pause()
  }
  // Corrects two faults of the package: a sound that is still loading starts in the background, and
  // a sound that was stopped in the background resumes when the app returns.
  const stopWatching = onAppState(follow)
  const seek = (sec: number) => {
    ended = false
    player.seekTo(sec).catch(() => {})
  }

  return {
    ready,
    play(onFinish) {
      finish(false)
      if (released) return onFinish?.(false)
      onEnd = onFinish
      isWanted = true
      if (ended) seek(0)
      follow()
    },
    pause() {
      isWanted = false
      if (!released) player.pause()
    },
    stop() {
      if (released) return
      isWanted = false
      player.pause()
      seek(0)
      finish(false)
    },
    seek(sec) {
      if (!released) seek(sec)
    },
    position: () => (released ? 0 : player.currentTime),
    volume(level) {
      if (!released) player.volume = level
    },
    release() {
      if (released) return
      released = true
      listening.remove()
      stopWatching()
      // `remove` does not stop the sound.
      player.pause()
      player.remove()
      player.release()
      settle(null)
      finish(false)
    },
  }
}
