import { useEffect, useRef } from 'react'
import { loadSound, type Sound } from '@/Platform/players/sound'

interface StorySound {
  url: string
  /** Changes whenever a story starts, which also restarts its sound. */
  run: number
  isPlaying: boolean
  isMuted: boolean
}

/**
 * Plays a story's music once and pauses it with the story. A new `run` starts it again. Silent if it
 * cannot be loaded.
 */
export function useStorySound({ url, run, isPlaying, isMuted }: StorySound): void {
  const playback = useRef<{ sound: Sound; isOver: boolean }>(undefined)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run loads its own sound
  useEffect(() => {
    if (!url) return
    const sound = loadSound(url)
    playback.current = { sound, isOver: false }
    return () => {
      playback.current = undefined
      sound.release()
    }
  }, [url, run])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run loads its own sound
  useEffect(() => playback.current?.sound.setVolume(isMuted ? 0 : 1), [isMuted, url, run])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run loads its own sound
  useEffect(() => {
    const current = playback.current
    if (!current || current.isOver) return
    if (!isPlaying) return current.sound.pause()
    current.sound.play((isOver) => {
      if (isOver) current.isOver = true
    })
  }, [isPlaying, url, run])
}
