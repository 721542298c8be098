/*
 * Plays one sound at a time: the ref holds the sound itself, and the state tells the caller its
 * URL and whether it is still loading. The ref is set before the wait for loading, so that
 * whatever happens meanwhile can be noticed by comparing it afterwards.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import { loadSound, type Sound } from '@/Platform/players/sound'
import { useAppLocked } from '@/Services/AppLock/appLock'

interface SoundPlayer {
  /** The URL of the sound that is playing or loading. */
  audioUrl?: string
  isPreparing: boolean
  toggle(audioUrl: string): void
  stop(): void
}

/** Plays sounds of a list, one at a time, so that a person can choose one. */
export function useSoundPlayer(volume: number): SoundPlayer {
  const [state, setState] = useState<{ audioUrl?: string; isPreparing: boolean }>({
    isPreparing: false,
  })
  const currentSound = useRef<Sound>(undefined)

  const stop = useCallback(() => {
    const sound = currentSound.current
    currentSound.current = undefined
    sound?.release()
    // Returning the same object when nothing was on spares a render.
    setState((previous) => (previous.audioUrl ? { isPreparing: false } : previous))
  }, [])
  // Does nothing on mount; `stop` is handed to React as the cleanup, which releases the sound on
  // unmounting.
  useEffect(() => stop, [stop])
  const isLocked = useAppLocked()
  useEffect(() => {
    if (isLocked) stop()
  }, [isLocked, stop])

  async function play(audioUrl: string) {
    stop()
    const sound = loadSound(audioUrl)
    currentSound.current = sound
    setState({ audioUrl, isPreparing: true })
    const isPlayable = await sound.ready
    if (currentSound.current !== sound) return
    if (!isPlayable) return stop()
    setState({ audioUrl, isPreparing: false })
    sound.setVolume(volume)
    sound.play(() => {
      // A late end of a former sound must not stop its successor.
      if (currentSound.current === sound) stop()
    })
  }

  return {
    ...state,
    toggle: (audioUrl) => (state.audioUrl === audioUrl ? stop() : void play(audioUrl)),
    stop,
  }
}
