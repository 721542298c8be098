import { useEffect, useRef } from 'react'
import { loadSound, type Sound } from '@/Platform/players/sound'

interface StorySound {
  address: string
  /** Another showing of a story begins its sound anew. */
  run: number
  isOn: boolean
  isMuted: boolean
}

/** The music of a story: once, in step with it. One that cannot be loaded stays silent. */
export function useStorySound({ address, run, isOn, isMuted }: StorySound): void {
  const own = useRef<{ sound: Sound; isOver: boolean }>(undefined)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run has a sound of its own
  useEffect(() => {
    if (!address) return
    const sound = loadSound(address)
    own.current = { sound, isOver: false }
    return () => {
      own.current = undefined
      sound.release()
    }
  }, [address, run])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run has a sound of its own
  useEffect(() => own.current?.sound.volume(isMuted ? 0 : 1), [isMuted, address, run])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each run has a sound of its own
  useEffect(() => {
    const playing = own.current
    if (!playing || playing.isOver) return
    if (!isOn) return playing.sound.pause()
    playing.sound.play((isOver) => {
      if (isOver) playing.isOver = true
    })
  }, [isOn, address, run])
}
