import { useEffect, useRef } from 'react'
import { loadSound, type Sound } from '@/Platform/players/sound'

interface StorySound {
  url: string
  /** Changes whenever a story starts, which also restarts its sound. */
  run: number
  isPlaying: boolean
  isMuted: boolean
}

/** Plays a story's music once and pauses it with the story. Silent if it cannot be loaded. */
export function useStorySound({ url, run, isPlaying, isMuted }: StorySound): void {
  const current = useRef<{ sound: Sound; isOver: boolean }>(undefined)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run loads its own sound
  useEffect(() => {
    if (!url) return
    const sound = loadSound(url)
    current.current = { sound, isOver: false }
    return () => {
      current.current = undefined
      sound.release()
    }
  }, [url, run])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run loads its own sound
  useEffect(() => current.current?.sound.setVolume(isMuted ? 0 : 1), [isMuted, url, run])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run loads its own sound
  useEffect(() => {
    const started = current.current
    if (!started || started.isOver) return
    if (!isPlaying) return started.sound.pause()
    started.sound.play((isOver) => {
      if (isOver) started.isOver = true
    })
  }, [isPlaying, url, run])
}
