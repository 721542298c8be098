import { useIsFocused } from '@react-navigation/native'
import { useEffect, useRef, useState } from 'react'
import { loadSound, type Sound } from '@/Platform/players/sound'
import type { VideoHandle } from '@/Platform/players/Video.types'
import { useIsForeground } from '@/Presentation/Hooks/useIsForeground'

interface PreviewWishes {
  path: string
  /** The file or URL of the sound that plays along. */
  audio?: string
  /** Pauses the clip, while it is being trimmed or the list of sounds is open. */
  isHeld: boolean
  loops: boolean
}

/** Plays a clip together with its sound. After each pause, both start again from the beginning. */
export function usePreview({ path, audio, isHeld, loops }: PreviewWishes) {
  const video = useRef<VideoHandle>(null)
  const sound = useRef<Sound>(undefined)
  const [isWanted, setWanted] = useState(true)
  const [loaded, setLoaded] = useState<string>()
  const [failed, setFailed] = useState<string>()
  const [readyAudio, setReadyAudio] = useState<string>()
  const isFocused = useIsFocused()
  const isSeen = useIsForeground() && isFocused

  useEffect(() => {
    if (!audio) return
    const own = loadSound(audio)
    sound.current = own
    // Also resolves for a sound that cannot be played: the video then plays without it.
    void own.ready.then(() => sound.current === own && setReadyAudio(audio))
    return () => {
      own.release()
      sound.current = undefined
    }
  }, [audio])

  const isLoaded = loaded === path
  const isAwaitingSound = Boolean(audio) && readyAudio !== audio
  const isPlaying = isWanted && isSeen && !isHeld && isLoaded && !isAwaitingSound
  const startOver = () => {
    video.current?.seek(0)
    sound.current?.seek(0)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new sound restarts the video too
  useEffect(() => {
    if (!isPlaying) return
    startOver()
    sound.current?.play()
    return () => sound.current?.pause()
  }, [isPlaying, audio])

  return {
    video,
    isPlaying,
    isLoaded,
    isAwaitingSound,
    hasFailed: failed === path,
    toggle: () => setWanted(!isPlaying),
    onLoad: () => setLoaded(path),
    onError: () => setFailed(path),
    onEnd() {
      startOver()
      if (!loops) return setWanted(false)
      // In a browser, a video that has ended stays paused, even after the jump back to its start.
      video.current?.play()
      sound.current?.play()
    },
  }
}
