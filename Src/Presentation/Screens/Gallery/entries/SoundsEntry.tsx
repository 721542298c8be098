import { useState } from 'react'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SoundSheet } from '@/Presentation/Sounds/SoundSheet'
import type { MusicDisplayItem } from '@/Services/Music/mapMusic'

export function SoundsEntry() {
  const [isOpen, setOpen] = useState(false)
  const [chosen, setChosen] = useState<MusicDisplayItem>()
  return (
    <>
      <CommonButton label="Choose a sound" onPress={() => setOpen(true)} />
      <CommonTypography>{chosen?.title ?? '–'}</CommonTypography>
      <SoundSheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        isChosen={({ audio }) => audio === chosen?.audio}
        onChoose={(sound) => {
          setChosen(sound)
          // Closes the sheet.
          return true
        }}
      />
    </>
  )
}
