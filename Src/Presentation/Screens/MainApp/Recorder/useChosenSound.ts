import { useEffect, useRef, useState } from 'react'
import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { deleteFile, downloadFile } from '@/Platform/files/files'
import { loadSound } from '@/Platform/players/sound'
import type { MusicDisplayItem } from '@/Services/Music/mapMusic'

/** A sound with its file on this phone, as a clip carries it. */
export type ClipSound = Pick<
  FeelsClipParams,
  'currentAudio' | 'audioUrl' | 'musicId' | 'musicTitle' | 'musicArtist'
>

export const clipSound = (sound: MusicDisplayItem, file: string): ClipSound => ({
  currentAudio: file,
  audioUrl: sound.audio,
  musicId: sound.id ?? sound.musicKey,
  musicTitle: sound.title,
  musicArtist: sound.artist,
})

/** A clip has more than its sound, and that changes while the sound stays. */
function soundOf(clip: ClipSound): ClipSound {
  const { currentAudio, audioUrl, musicId, musicTitle, musicArtist } = clip
  return { currentAudio, audioUrl, musicId, musicTitle, musicArtist }
}

export const isSameSound = (chosen: ClipSound | undefined, sound: MusicDisplayItem): boolean =>
  Boolean(chosen) &&
  (chosen?.audioUrl === sound.audio ||
    (chosen?.musicId !== undefined &&
      [sound.id, sound.musicKey].map(String).includes(String(chosen.musicId))))

/** A network that wants its own sign-in first sends a page in place of the sound. */
async function fetchSound(address: string): Promise<string> {
  const file = await downloadFile(address, 'sound.mp3')
  const player = loadSound(file)
  const facts = await player.ready
  player.release()
  if (facts) return file
  void deleteFile(file)
  throw new Error('This is no sound')
}

/**
 * The sound of a recording. Each one gets a file of its own, so that a player always notices another
 * one. `initial`: a sound that the person came with.
 */
export function useChosenSound(onFailed: () => void, initial?: ClipSound) {
  const [sound, setSound] = useState<ClipSound | undefined>(
    initial?.currentAudio ? soundOf(initial) : undefined,
  )
  const [isFetching, setFetching] = useState(false)
  const newest = useRef(0)
  useEffect(
    () => () => {
      newest.current += 1
    },
    [],
  )

  /** Resolves to whether the sound is chosen now. */
  async function choose(wanted: MusicDisplayItem): Promise<boolean> {
    newest.current += 1
    const own = newest.current
    setFetching(true)
    try {
      const file = await fetchSound(wanted.audio)
      if (own !== newest.current) {
        void deleteFile(file)
        return false
      }
      setSound(clipSound(wanted, file))
      return true
    } catch (error) {
      console.warn('A sound could not be fetched', error)
      if (own === newest.current) onFailed()
      return false
    } finally {
      if (own === newest.current) setFetching(false)
    }
  }

  return {
    sound,
    isFetching,
    choose,
    remove() {
      newest.current += 1
      setFetching(false)
      setSound(undefined)
    },
  }
}
