import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Camera, type CameraHandle, type CameraInfo } from '@/Platform/camera/Camera'
import { findCameras } from '@/Platform/camera/cameras'
import { askPermission } from '@/Platform/phone/permissions'
import { Picture } from '@/Platform/photos/Picture'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { Example } from './Example'

export function CameraEntry() {
  const [cameraList, setCameraList] = useState<CameraInfo[]>([])
  const [cameraIndex, setCameraIndex] = useState(0)
  const [mode, setMode] = useState<'photo' | 'video'>('photo')
  const [ready, setReady] = useState(false)
  const [photo, setPhoto] = useState<string>()
  const [output, setOutput] = useState('–')
  const cameraRef = useRef<CameraHandle>(null)
  const camera = cameraList[cameraIndex]

  const actions: Record<string, () => unknown> = {
    'Open the camera': async () => {
      await askPermission('camera')
      const all = await findCameras()
      setCameraList(all)
      return `${all.length} cameras`
    },
    'Other side': () =>
      setCameraIndex((previous) => (previous + 1) % Math.max(1, cameraList.length)),
    'Take it': async () => {
      setMode('photo')
      setPhoto(await cameraRef.current?.capture())
    },
    'Record 2 s': async () => {
      setMode('video')
      const video = await cameraRef.current?.record({ flash: false, maxSec: 2 })
      return JSON.stringify(video)
    },
    Stop: () => cameraRef.current?.stop(),
  }
  return (
    <View testID="camera" style={styles.tools}>
      {camera && (
        <Camera
          ref={cameraRef}
          camera={camera}
          active
          mode={mode}
          onReady={() => setReady(true)}
          onError={(error) => setOutput(error.message)}
          style={styles.camera}
        />
      )}
      {Object.entries(actions).map(([label, action]) => (
        <CommonButton
          key={label}
          label={label}
          onPress={async () => {
            try {
              setOutput(String((await action()) ?? 'done'))
            } catch (error) {
              setOutput(String(error))
            }
          }}
        />
      ))}
      <Example name="Answer">
        <CommonTypography testID="camera-answer">
          {ready ? 'Ready. ' : ''}
          {output}
        </CommonTypography>
      </Example>
      {photo && <Picture source={photo} alt="Taken photo" style={styles.photo} />}
    </View>
  )
}

const styles = StyleSheet.create({
  tools: { gap: 8 },
  camera: { width: 180, height: 320 },
  photo: { width: 90, height: 160 },
})
