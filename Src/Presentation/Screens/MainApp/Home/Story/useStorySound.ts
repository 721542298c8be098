import { useEffect, useRef } from 'react'
import { loadSound, type Sound } from '@/Platform/players/sound'

interface StorySound {
  address: string
  /** Changes whenever a story starts, which also restarts its sound. */
  run: number
  isOn: boolean
  isMuted: boolean
}

/** Plays a story's music once and pauses it with the story. Silent if it cannot be loaded. */
export function useStorySound({ address, run, isOn, isMuted }: StorySound): void {
  const own = useRef<{ sound: Sound; isOver: boolean }>(undefined)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run loads its own sound
  useEffect(() => {
    if (!address) return
    const sound = loadSound(address)
    own.current = { sound, isOver: false }
    return () => {
      own.current = undefined
      sound.release()
    }
  }, [address, run])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run loads its own sound
  useEffect(() => own.current?.sound.volume(isMuted ? 0 : 1), [isMuted, address, run])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run loads its own sound
  useEffect(() => {
    const playing = own.current
    if (!playing || playing.isOver) return
    if (!isOn) return playing.sound.pause()
    playing.sound.play((isOver) => {
      if (isOver) playing.isOver = true
    })
  }, [isOn, address, run])
}
