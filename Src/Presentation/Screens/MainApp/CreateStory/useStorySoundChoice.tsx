import { type ReactElement, useState } from 'react'
import { SoundSheet } from '@/Presentation/Sounds/SoundSheet'
import type { MusicDisplayItem } from '@/Services/Music/mapMusic'
import type { StorySound } from '@/Services/Stories/publishStory'

interface SoundChoice {
  sound?: StorySound
  isChoosing: boolean
  /** Props for the `SoundPill` that shows the chosen sound. */
  pill: { title?: string; onOpen(): void; onClear(): void }
  sheet: ReactElement
}

/** The music of a new story, and the sheet in which it is chosen. */
export function useStorySoundChoice(): SoundChoice {
  const [isOpen, setOpen] = useState(false)
  const [chosen, setChosen] = useState<MusicDisplayItem>()
  return {
    sound: chosen && { id: chosen.id, audio: chosen.audio, durationSec: chosen.durationSec },
    isChoosing: isOpen,
    pill: {
      title: chosen?.title,
      onOpen: () => setOpen(true),
      onClear: () => setChosen(undefined),
    },
    sheet: (
      <SoundSheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        isChosen={({ audio }) => audio === chosen?.audio}
        onChoose={(sound) => {
          setChosen(sound)
          return true
        }}
      />
    ),
  }
}
