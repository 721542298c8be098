import { useCallback, useEffect, useRef, useState } from 'react'
import { loadSound, type Sound } from '@/Platform/players/sound'
import { useAppLocked } from '@/Services/AppLock/appLock'

interface SoundPlayer {
  /** The URL of the sound that is playing or loading. */
  audio?: string
  isPreparing: boolean
  toggle(audio: string): void
  stop(): void
}

/** Plays sounds of a list, one at a time, so that a person can choose one. */
export function useSoundPlayer(volume: number): SoundPlayer {
  const [state, setState] = useState<{ audio?: string; isPreparing: boolean }>({
    isPreparing: false,
  })
  const currentSound = useRef<Sound>(undefined)

  const stop = useCallback(() => {
    const sound = currentSound.current
    currentSound.current = undefined
    sound?.release()
    setState((previous) => (previous.audio ? { isPreparing: false } : previous))
  }, [])
  useEffect(() => stop, [stop])
  const isLocked = useAppLocked()
  useEffect(() => {
    if (isLocked) stop()
  }, [isLocked, stop])

  async function play(audio: string) {
    stop()
    const sound = loadSound(audio)
    currentSound.current = sound
    setState({ audio, isPreparing: true })
    const isPlayable = await sound.ready
    if (currentSound.current !== sound) return
    if (!isPlayable) return stop()
    setState({ audio, isPreparing: false })
    sound.setVolume(volume)
    sound.play(() => {
      if (currentSound.current === sound) stop()
    })
  }

  return {
    ...state,
    toggle: (audio) => (state.audio === audio ? stop() : void play(audio)),
    stop,
  }
}
