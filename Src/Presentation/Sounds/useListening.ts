/*
 * Keeps at most one sound in a ref and mirrors its URL and loading flag in state for the caller.
 * Starting a sound first stops the former one, then waits until the new one is ready. Unmounting
 * and locking the app end in the same `stop` as a second press on the playing sound.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import { loadSound, type Sound } from '@/Platform/players/sound'
import { useAppLocked } from '@/Services/AppLock/appLock'

interface Listening {
  /** The URL of the sound that is playing or loading. */
  audio?: string
  isPreparing: boolean
  toggle(audio: string): void
  stop(): void
}

/** Plays sounds of a list, one at a time, so that a person can choose one. */
export function useListening(volume: number): Listening {
  const [state, setState] = useState<{ audio?: string; isPreparing: boolean }>({
    isPreparing: false,
  })
  const playing = useRef<Sound>(undefined)

  const stop = useCallback(() => {
    const sound = playing.current
    playing.current = undefined
    sound?.release()
    setState((former) => (former.audio ? { isPreparing: false } : former))
  }, [])
  useEffect(() => stop, [stop])
  const isLocked = useAppLocked()
  useEffect(() => {
    if (isLocked) stop()
  }, [isLocked, stop])

  async function play(audio: string) {
    stop()
    const sound = loadSound(audio)
    playing.current = sound
    setState({ audio, isPreparing: true })
    const isPlayable = await sound.ready
    // While this call waited, another press, the lock or unmounting may have replaced or cleared
    // the ref; this sound is then already released.
    if (playing.current !== sound) return
    if (!isPlayable) return stop()
    setState({ audio, isPreparing: false })
    sound.volume(volume)
    sound.play(() => {
      if (playing.current === sound) stop()
    })
  }

  return {
    ...state,
    toggle: (audio) => (state.audio === audio ? stop() : void play(audio)),
    stop,
  }
}
