import { useEffect, useRef, useState } from 'react'
import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { deleteFile, downloadFile } from '@/Platform/files/files'
import { loadSound } from '@/Platform/players/sound'
import type { MusicDisplayItem } from '@/Services/Music/mapMusic'

/** The sound of a clip. `currentAudio`: its file on this phone, or its URL if there is none. */
export type ClipSound = Pick<
  FeelsClipParams,
  'currentAudio' | 'audioUrl' | 'musicId' | 'musicTitle' | 'musicArtist'
>

export const toClipSound = (sound: MusicDisplayItem, file: string): ClipSound => ({
  currentAudio: file,
  audioUrl: sound.audio,
  musicId: sound.id ?? sound.musicKey,
  musicTitle: sound.title,
  musicArtist: sound.artist,
})

/**
 * Picks only the sound fields of a clip: they are merged into the clip later, and an old `path`
 * among them would undo a trim.
 */
function pickSoundFields(clip: ClipSound): ClipSound {
  const { currentAudio, audioUrl, musicId, musicTitle, musicArtist } = clip
  return { currentAudio, audioUrl, musicId, musicTitle, musicArtist }
}

export const isSameSound = (chosen: ClipSound | undefined, sound: MusicDisplayItem): boolean =>
  Boolean(chosen) &&
  (chosen?.audioUrl === sound.audio ||
    (chosen?.musicId !== undefined &&
      [sound.id, sound.musicKey].map(String).includes(String(chosen.musicId))))

/** Downloads a sound and checks that it plays: a Wi-Fi login page may have come instead. */
async function fetchSound(url: string): Promise<string> {
  const file = await downloadFile(url, 'sound.mp3')
  const player = loadSound(file)
  const metadata = await player.ready
  player.release()
  if (metadata) return file
  void deleteFile(file)
  throw new Error('This is no sound')
}

/**
 * The sound that is chosen for a recording. Each choice is downloaded to a new file, so that
 * players notice the change. `initial`: the sound that the clip already has.
 */
export function useChosenSound(onFailed: () => void, initial?: ClipSound) {
  const [sound, setSound] = useState<ClipSound | undefined>(
    initial?.currentAudio ? pickSoundFields(initial) : undefined,
  )
  const [isFetching, setFetching] = useState(false)
  const latestChoice = useRef(0)
  useEffect(
    () => () => {
      latestChoice.current += 1
    },
    [],
  )

  /** Resolves to `false` if the download failed or the choice has changed meanwhile. */
  async function choose(newSound: MusicDisplayItem): Promise<boolean> {
    latestChoice.current += 1
    const choiceNumber = latestChoice.current
    setFetching(true)
    try {
      const file = await fetchSound(newSound.audio)
      if (choiceNumber !== latestChoice.current) {
        void deleteFile(file)
        return false
      }
      setSound(toClipSound(newSound, file))
      return true
    } catch (error) {
      console.warn('A sound could not be fetched', error)
      if (choiceNumber === latestChoice.current) onFailed()
      return false
    } finally {
      if (choiceNumber === latestChoice.current) setFetching(false)
    }
  }

  return {
    sound,
    isFetching,
    choose,
    remove() {
      latestChoice.current += 1
      setFetching(false)
      setSound(undefined)
    },
  }
}
