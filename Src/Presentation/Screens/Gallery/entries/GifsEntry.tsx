import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { GifPickerModal } from '@/Presentation/Gifs/GifPickerModal'

export function GifsEntry() {
  const [isOpen, setOpen] = useState(false)
  const [gifUrl, setGifUrl] = useState<string | null>(null)
  return (
    <>
      <CommonButton label="Choose a GIF" onPress={() => setOpen(true)} />
      {gifUrl && <Picture source={gifUrl} fit="contain" alt="Chosen GIF" style={styles.gif} />}
      <GifPickerModal visible={isOpen} onClose={() => setOpen(false)} onSelectGif={setGifUrl} />
    </>
  )
}

const styles = StyleSheet.create({ gif: { height: 200 } })
