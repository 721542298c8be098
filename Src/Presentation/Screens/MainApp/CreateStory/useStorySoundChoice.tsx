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

/** The sound of a new story, and the sheet in which it is chosen. */
export function useStorySoundChoice(): SoundChoice {
  const [isOpen, setOpen] = useState(false)
  const [chosenSound, setChosenSound] = useState<MusicDisplayItem>()
  return {
    sound: chosenSound && {
      id: chosenSound.id,
      audio: chosenSound.audio,
      durationSec: chosenSound.durationSec,
    },
    isChoosing: isOpen,
    pillProps: {
      title: chosenSound?.title,
      onOpen: () => setOpen(true),
      onClear: () => setChosenSound(undefined),
    },
    sheet: (
      <SoundSheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        isChosen={({ audio }) => audio === chosenSound?.audio}
        onChoose={(sound) => {
          setChosenSound(sound)
          // Close the sheet.
          return true
        }}
      />
    ),
  }
}
