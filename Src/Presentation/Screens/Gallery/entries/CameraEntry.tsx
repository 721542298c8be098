import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Camera, type CameraHandle, type CameraInfo } from '@/Platform/camera/Camera'
import { cameras } from '@/Platform/camera/cameras'
import { askPermission } from '@/Platform/phone/permissions'
import { Picture } from '@/Platform/photos/Picture'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { State } from './State'

export function CameraEntry() {
  const [found, setFound] = useState<CameraInfo[]>([])
  const [side, setSide] = useState(0)
  const [mode, setMode] = useState<'photo' | 'video'>('photo')
  const [ready, setReady] = useState(false)
  const [photo, setPhoto] = useState<string>()
  const [answer, setAnswer] = useState('–')
  const handle = useRef<CameraHandle>(null)
  const camera = found[side]

  const tools: Record<string, () => unknown> = {
    'Open the camera': async () => {
      await askPermission('camera')
      const all = await cameras()
      setFound(all)
      return `${all.length} cameras`
    },
    'Other side': () => setSide((former) => (former + 1) % Math.max(1, found.length)),
    'Take it': async () => {
      setMode('photo')
      setPhoto(await handle.current?.capture())
    },
    'Record 2 s': async () => {
      setMode('video')
      const video = await handle.current?.record({ flash: false, maxSec: 2 })
      return JSON.stringify(video)
    },
    Stop: () => handle.current?.stop(),
  }
  return (
    <View testID="camera" style={styles.tools}>
      {camera && (
        <Camera
          ref={handle}
          camera={camera}
          active
          mode={mode}
          onReady={() => setReady(true)}
          onError={(error) => setAnswer(error.message)}
          style={styles.camera}
        />
      )}
      {Object.entries(tools).map(([label, tool]) => (
        <CommonButton
          key={label}
          label={label}
          onPress={async () => {
            try {
              setAnswer(String((await tool()) ?? 'done'))
            } catch (error) {
              setAnswer(String(error))
            }
          }}
        />
      ))}
      <State name="Answer">
        <CommonTypography testID="camera-answer">
          {ready ? 'Ready. ' : ''}
          {answer}
        </CommonTypography>
      </State>
      {photo && <Picture source={photo} alt="Taken photo" style={styles.photo} />}
    </View>
  )
}

const styles = StyleSheet.create({
  tools: { gap: 8 },
  camera: { width: 180, height: 320 },
  photo: { width: 90, height: 160 },
})
