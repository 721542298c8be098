import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect, useRef, useState } from 'react'
import { loadSound, type Sound } from '@/Platform/players/sound'
import { useAppLocked } from '@/Services/AppLock/appLock'

interface SoundPreview {
  isPlaying: boolean
  isPreparing: boolean
  /** The sound could not be loaded; pressing "play" tries again. */
  hasFailed: boolean
  positionSec: number
  durationSec: number
  toggle(): void
  /** Call this while the slider is being dragged. */
  drag(sec: number): void
  /** Call this when the slider is released. */
  seek(sec: number): void
}

const POSITION_MS = 250
const INITIAL_STATE = { isPlaying: false, isPreparing: false, hasFailed: false, positionSec: 0 }

/**
 * Plays a sound on its details screen. Loads it on first use only, as most visitors do not play it.
 * Pauses when the screen loses focus or the app is locked.
 */
export function useSoundPreview(audioUrl: string, fallbackSec = 0): SoundPreview {
  const [state, setState] = useState({ ...INITIAL_STATE, loadedDurationSec: 0 })
  const sound = useRef<Sound>(undefined)
  const isDragging = useRef(false)
  /** The person has pressed "play" and not left since: play once the sound has loaded. */
  const shouldPlay = useRef(false)
  const updateState = (fields: Partial<typeof state>) =>
    setState((latest) => ({ ...latest, ...fields }))

  const release = useCallback(() => {
    sound.current?.release()
    sound.current = undefined
    setState({ ...INITIAL_STATE, loadedDurationSec: 0 })
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: releases the sound if `audioUrl` changes
  useEffect(() => release, [audioUrl, release])
  const stopPlayback = useCallback(() => {
    shouldPlay.current = false
    sound.current?.pause()
    setState((latest) => ({ ...latest, isPlaying: false }))
  }, [])
  useFocusEffect(useCallback(() => stopPlayback, [stopPlayback]))
  const isLocked = useAppLocked()
  useEffect(() => {
    if (isLocked) stopPlayback()
  }, [isLocked, stopPlayback])

  const { isPlaying } = state
  useEffect(() => {
    if (!isPlaying) return
    const timer = setInterval(() => {
      const positionSec = Math.max(0, sound.current?.position() ?? 0)
      if (!isDragging.current) setState((latest) => ({ ...latest, positionSec }))
    }, POSITION_MS)
    return () => clearInterval(timer)
  }, [isPlaying])

  /** Loads the sound; `undefined` if it cannot be played or was released meanwhile. */
  async function prepareSound(): Promise<Sound | undefined> {
    const loadedSound = sound.current ?? loadSound(audioUrl)
    if (!sound.current) updateState({ isPreparing: true, hasFailed: false })
    sound.current = loadedSound
    const info = await loadedSound.ready
    if (sound.current !== loadedSound) return undefined
    if (info) {
      updateState({ isPreparing: false, loadedDurationSec: info.durationSec })
      return loadedSound
    }
    release()
    updateState({ hasFailed: true })
    return undefined
  }

  const start = async () => {
    shouldPlay.current = true
    const loadedSound = await prepareSound()
    if (!loadedSound || !shouldPlay.current) return
    updateState({ isPlaying: true })
    loadedSound.play(() => {
      if (sound.current !== loadedSound) return
      loadedSound.seek(0)
      updateState({ isPlaying: false, positionSec: 0 })
    })
  }
  const pause = () => {
    sound.current?.pause()
    updateState({ isPlaying: false, positionSec: Math.max(0, sound.current?.position() ?? 0) })
  }

  return {
    ...state,
    durationSec: state.loadedDurationSec || fallbackSec,
    toggle() {
      if (isPlaying) pause()
      else if (!state.isPreparing) void start()
    },
    drag(positionSec) {
      isDragging.current = true
      updateState({ positionSec })
    },
    async seek(positionSec) {
      updateState({ positionSec })
      const loaded = await prepareSound()
      loaded?.seek(positionSec)
      isDragging.current = false
    },
  }
}
