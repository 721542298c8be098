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
const AT_REST = { isPlaying: false, isPreparing: false, hasFailed: false, positionSec: 0 }

/**
 * Plays a sound on its details screen. Loads it on first use only, as most visitors do not play it.
 * Pauses when the screen loses focus or the app is locked.
 */
export function useSoundPreview(audio: string, knownSec = 0): SoundPreview {
  const [state, setState] = useState({ ...AT_REST, loadedSec: 0 })
  const sound = useRef<Sound>(undefined)
  const isDragging = useRef(false)
  /** The person has pressed "play" and not left since: play once the sound has loaded. */
  const isWanted = useRef(false)
  const patch = (fields: Partial<typeof state>) => setState((latest) => ({ ...latest, ...fields }))

  const release = useCallback(() => {
    sound.current?.release()
    sound.current = undefined
    setState({ ...AT_REST, loadedSec: 0 })
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: releases the sound if `audio` changes
  useEffect(() => release, [audio, release])
  const fallSilent = useCallback(() => {
    isWanted.current = false
    sound.current?.pause()
    setState((latest) => ({ ...latest, isPlaying: false }))
  }, [])
  useFocusEffect(useCallback(() => fallSilent, [fallSilent]))
  const isLocked = useAppLocked()
  useEffect(() => {
    if (isLocked) fallSilent()
  }, [isLocked, fallSilent])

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
  async function prepared(): Promise<Sound | undefined> {
    const own = sound.current ?? loadSound(audio)
    if (!sound.current) patch({ isPreparing: true, hasFailed: false })
    sound.current = own
    const facts = await own.ready
    if (sound.current !== own) return undefined
    if (facts) {
      patch({ isPreparing: false, loadedSec: facts.durationSec })
      return own
    }
    release()
    patch({ hasFailed: true })
    return undefined
  }

  const start = async () => {
    isWanted.current = true
    const own = await prepared()
    if (!own || !isWanted.current) return
    patch({ isPlaying: true })
    own.play(() => {
      if (sound.current !== own) return
      own.seek(0)
      patch({ isPlaying: false, positionSec: 0 })
    })
  }
  const pause = () => {
    sound.current?.pause()
    patch({ isPlaying: false, positionSec: Math.max(0, sound.current?.position() ?? 0) })
  }

  return {
    ...state,
    durationSec: state.loadedSec || knownSec,
    toggle() {
      if (isPlaying) pause()
      else if (!state.isPreparing) void start()
    },
    drag(positionSec) {
      isDragging.current = true
      patch({ positionSec })
    },
    async seek(positionSec) {
      patch({ positionSec })
      const own = await prepared()
      own?.seek(positionSec)
      isDragging.current = false
    },
  }
}
