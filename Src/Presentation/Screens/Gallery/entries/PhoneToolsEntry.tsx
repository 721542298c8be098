import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { settings } from '@/Core/settings'
import { pickDate } from '@/Platform/dialogs/datePicker'
import { signInWithGoogle } from '@/Platform/otherApps/google'
import { cropPhoto } from '@/Platform/photos/cropper'
import { type PickedMedia, pickMedia, takePhoto } from '@/Platform/photos/mediaPicker'
import { Picture } from '@/Platform/photos/Picture'
import { editPhoto } from '@/Platform/photos/photoEditor'
import { resizePhoto } from '@/Platform/photos/resizePhoto'
import { Slider } from '@/Platform/touch/Slider'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { Example } from './Example'

const HOUR_MS = 60 * 60 * 1000
const stickers = [10, 17, 24, 31].map(
  (number) => `${settings.baseUrl.replace(/\/$/, '')}/landing/icons/image%20${number}.png`,
)

export function PhoneToolsEntry() {
  const [output, setOutput] = useState('–')
  const [media, setMedia] = useState<PickedMedia[]>([])
  const [age, setAge] = useState(30)
  const photo = media.find(({ kind }) => kind === 'photo')

  const run = async (action: () => Promise<unknown>) => {
    try {
      const result = await action()
      setOutput(result instanceof Date ? result.toString() : JSON.stringify(result, null, 1))
    } catch (error) {
      setOutput(String(error))
    }
  }
  const showMedia = async (picking: Promise<PickedMedia | PickedMedia[] | null>) => {
    const result = await picking
    if (result) setMedia([result].flat())
    return result
  }
  const crop = (options: Parameters<typeof cropPhoto>[1]) => () =>
    showMedia(cropPhoto(photo?.address ?? 'file:///gone.jpg', options))

  const actions: Record<string, () => Promise<unknown>> = {
    'Pick photos': () => showMedia(pickMedia({ kinds: 'photos', max: 3 })),
    'Pick a video': () => showMedia(pickMedia({ kinds: 'videos' })),
    'Take a photo': () => showMedia(takePhoto()),
    'Crop round': crop({ width: 800, height: 800, round: true }),
    'Crop wide': crop({ width: 1500, height: 600 }),
    'Crop freely': crop({}),
    'Edit the photo': async () => {
      const address = await editPhoto(photo?.address ?? 'file:///gone.jpg', stickers)
      if (address && photo) setMedia([{ ...photo, address }])
      return address
    },
    'Make smaller': () =>
      resizePhoto(photo?.address ?? 'file:///gone.jpg', { maxWidth: 200, quality: 0.7 }),
    'Birth date': () =>
      pickDate({
        mode: 'date',
        title: 'Birth date',
        value: new Date(2000, 4, 20),
        min: new Date(1900, 0, 1),
        max: new Date(2008, 0, 31),
      }),
    Time: () => pickDate({ mode: 'time', value: new Date(Date.now() + HOUR_MS) }),
    'Google account': signInWithGoogle,
  }
  return (
    <View testID="phone-tools" style={styles.tools}>
      <View style={styles.buttons}>
        {Object.entries(actions).map(([label, action]) => (
          <CommonButton key={label} label={label} onPress={() => run(action)} />
        ))}
      </View>
      <Example name="Answer">
        <CommonTypography testID="phone-tools-answer">{output}</CommonTypography>
      </Example>
      <View style={styles.media}>
        {media.map(({ address, kind, width, height }) =>
          kind === 'photo' ? (
            <Picture
              key={address}
              source={address}
              alt="Photo"
              style={{ height: 120, aspectRatio: width / height }}
            />
          ) : null,
        )}
      </View>
      <Example name={`Age ${age}`}>
        <Slider
          label="Age"
          value={age}
          min={18}
          max={65}
          onChange={setAge}
          onDone={(chosen) => setOutput(`${chosen} years`)}
        />
      </Example>
    </View>
  )
}

const styles = StyleSheet.create({
  tools: { gap: 16 },
  buttons: { gap: 8 },
  media: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
})
