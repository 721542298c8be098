import { useIsFocused } from '@react-navigation/native'
import { useEffect, useRef, useState } from 'react'
import { loadSound, type Sound } from '@/Platform/players/sound'
import type { VideoHandle } from '@/Platform/players/Video.types'
import { useIsForeground } from '@/Presentation/Hooks/useIsForeground'

interface PreviewOptions {
  path: string
  /** The file or URL of the sound that plays along. */
  audio?: string
  /** Pauses the clip, while it is being trimmed or the list of sounds is open. */
  isInterrupted: boolean
  loops: boolean
}

/** Plays a clip together with its sound. After each pause, both start again from the beginning. */
export function usePreview({ path, audio, isInterrupted, loops }: PreviewOptions) {
  const video = useRef<VideoHandle>(null)
  const sound = useRef<Sound>(undefined)
  const [wantsToPlay, setWantsToPlay] = useState(true)
  const [loadedPath, setLoadedPath] = useState<string>()
  const [failedPath, setFailedPath] = useState<string>()
  const [readyAudio, setReadyAudio] = useState<string>()
  const isFocused = useIsFocused()
  const isVisible = useIsForeground() && isFocused

  useEffect(() => {
    if (!audio) return
    const newSound = loadSound(audio)
    sound.current = newSound
    // Also resolves for a sound that cannot be played: the video then plays without it.
    void newSound.ready.then(() => sound.current === newSound && setReadyAudio(audio))
    return () => {
      newSound.release()
      sound.current = undefined
    }
  }, [audio])

  const isLoaded = loadedPath === path
  const isAwaitingSound = Boolean(audio) && readyAudio !== audio
  const isPlaying = wantsToPlay && isVisible && !isInterrupted && isLoaded && !isAwaitingSound
  const rewind = () => {
    video.current?.seek(0)
    sound.current?.seek(0)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new sound restarts the video too
  useEffect(() => {
    if (!isPlaying) return
    rewind()
    sound.current?.play()
    return () => sound.current?.pause()
  }, [isPlaying, audio])

  return {
    video,
    isPlaying,
    isLoaded,
    isAwaitingSound,
    hasFailed: failedPath === path,
    toggle: () => setWantsToPlay(!isPlaying),
    onLoad: () => setLoadedPath(path),
    onError: () => setFailedPath(path),
    onEnd() {
      rewind()
      if (!loops) return setWantsToPlay(false)
      // In a browser, a video that has ended stays paused, even after the jump back to its start.
      video.current?.play()
      sound.current?.play()
    },
  }
}
