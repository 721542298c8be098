import { type ReactElement, useState } from 'react'
import { SoundSheet } from '@/Presentation/Sounds/SoundSheet'
import type { MusicDisplayItem } from '@/Services/Music/mapMusic'
import type { StorySound } from '@/Services/Stories/publishStory'

interface SoundChoice {
  sound?: StorySound
  isChoosing: boolean
  /** Props for the `SoundPill` that shows the chosen sound. */
  pillProps: { title?: string; onOpen(): void; onClear(): void }
  sheet: ReactElement
}

/** The music of a new story, and the sheet in which it is chosen. */
export function useStorySoundChoice(): SoundChoice {
  const [isOpen, setOpen] = useState(false)
  const [music, setMusic] = useState<MusicDisplayItem>()
  return {
    sound: music && { id: music.id, audio: music.audio, durationSec: music.durationSec },
    isChoosing: isOpen,
    pillProps: {
      title: music?.title,
      onOpen: () => setOpen(true),
      onClear: () => setMusic(undefined),
    },
    sheet: (
      <SoundSheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        isChosen={({ audio }) => audio === music?.audio}
        onChoose={(sound) => {
          setMusic(sound)
          return true
        }}
      />
    ),
  }
}
