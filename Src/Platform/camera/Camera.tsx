import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake'
import {
  type ReactElement,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { View } from 'react-native'
import { runOnJS, useAnimatedReaction } from 'react-native-reanimated'
import {
  type CameraRef,
  type CameraVideoOutput,
  CommonResolutions,
  type Recorder,
  Camera as SystemCamera,
  usePhotoOutput,
  useVideoOutput,
} from 'react-native-vision-camera'
import { fileAddress } from '../files/fileName'
import { keepFile } from '../files/keepFile'
import { PlatformError } from '../phone/error'
import { videoFacts } from '../videos/videoFacts'
import type { CameraProps } from './Camera.types'
import { deviceOf } from './cameras'

export type { CameraHandle, CameraInfo, CameraProps, RecordedVideo } from './Camera.types'

const BIT_RATE = 6_000_000
const LONGEST_START_MS = 8000
// Messages of errors to ignore: the camera is not open yet, or closing as its screen is left.
const NO_FAULT = /cancell?ed|not (yet )?(active|ready)|closed/i

export function Camera(props: CameraProps): ReactElement | null {
  const { camera, active, mode, sound = false, fps = 30, zoom, onReady, onError, ref } = props
  const device = deviceOf(camera.id)
  const view = useRef<CameraRef>(null)
  const recording = useRef<Recorder>(null)
  const isStopWanted = useRef(false)
  const [light, setLight] = useState(false)
  const photos = usePhotoOutput({ containerFormat: 'jpeg' })
  const videos = useVideoOutput({
    targetResolution: CommonResolutions.FHD_16_9,
    targetBitRate: BIT_RATE,
    enableAudio: sound,
  })

  useImperativeHandle(ref, () => ({
    async capture() {
      try {
        const { filePath } = await photos.capturePhotoToFile(
          { flashMode: 'off', enableDistortionCorrection: device?.supportsDistortionCorrection },
          {},
        )
        return await keepFile(fileAddress(filePath), 'photo.jpg')
      } catch (cause) {
        throw new PlatformError('failed', 'The photo could not be taken.', { cause })
      }
    },
    async record({ flash, maxSec, onStarted }) {
      isStopWanted.current = false
      setLight(flash && camera.flash)
      // Keeps the screen on: if it turns off, the recording ends.
      activateKeepAwakeAsync().catch(() => {})
      try {
        const path = await recordTo(videos, maxSec, (recorder) => {
          recording.current = recorder
          if (isStopWanted.current) stopNow(recorder)
          else onStarted?.()
        })
        const address = await keepFile(fileAddress(path), 'video.mp4')
        const facts = await videoFacts(address)
        if (!facts) throw new Error('The recording cannot be read.')
        return { address, ...facts }
      } catch (cause) {
        throw new PlatformError('failed', 'The video could not be recorded.', { cause })
      } finally {
        recording.current = null
        setLight(false)
        deactivateKeepAwake().catch(() => {})
      }
    },
    stop() {
      isStopWanted.current = true
      if (recording.current) stopNow(recording.current)
    },
    focus(x, y) {
      // `focusTo` rejects if the next call comes too soon.
      if (camera.focus) view.current?.focusTo({ x, y }).catch(() => {})
    },
  }))

  // Sets the zoom directly: the package's `zoom` needs a further package for shared values.
  const zoomTo = (factor: number) => {
    // `setZoom` rejects if the next call comes too soon.
    view.current?.controller?.setZoom(factor).catch(() => {})
  }
  useAnimatedReaction(
    () => zoom?.get(),
    (factor) => {
      if (factor !== undefined) runOnJS(zoomTo)(factor)
    },
  )

  // Calls `onError` if the camera has not started in time: the package does not report that.
  const [readyId, setReadyId] = useState<string>()
  const isWaiting = active && readyId !== camera.id
  const giveUp = useEffectEvent(() =>
    onError?.(new PlatformError('failed', 'The camera does not start.')),
  )
  useEffect(() => {
    if (!isWaiting) return
    const timer = setTimeout(giveUp, LONGEST_START_MS)
    return () => clearTimeout(timer)
  }, [isWaiting])
  const toldId = useRef<string>(undefined)
  const tellReady = () => {
    // The zoom is reset each time a camera is set up.
    if (zoom) zoomTo(zoom.get())
    // The package reports a start in two ways: call `onReady` only once.
    if (toldId.current === camera.id) return
    toldId.current = camera.id
    setReadyId(camera.id)
    onReady?.()
  }
  const tellProblem = (error: PlatformError) => {
    toldId.current = undefined
    onError?.(error)
  }
  useEffect(() => {
    if (active) return
    toldId.current = undefined
    setReadyId(undefined)
  }, [active])

  if (!device) return null
  return (
    <View style={props.style} testID={props.testID}>
      {/* Only while active: a camera view that opens or closes stops all others in the app. */}
      {active && (
        <SystemCamera
          ref={view}
          style={{ flex: 1 }}
          device={device}
          isActive
          outputs={[mode === 'photo' ? photos : videos]}
          constraints={mode === 'video' ? [{ fps }] : []}
          torchMode={light ? 'on' : 'off'}
          // Both are needed: if the camera was still open, only `onPreviewStarted` is called.
          onStarted={tellReady}
          onPreviewStarted={tellReady}
          onInterruptionStarted={() =>
            tellProblem(new PlatformError('busy', 'Another app uses the camera.'))
          }
          onInterruptionEnded={tellReady}
          onError={(cause) => {
            if (NO_FAULT.test(cause.message)) return
            tellProblem(new PlatformError('failed', 'The camera could not be opened.', { cause }))
          }}
        />
      )}
    </View>
  )
}

const stopNow = (recorder: Recorder) => void recorder.stopRecording().catch(() => {})

async function recordTo(
  output: CameraVideoOutput,
  maxSec: number,
  started: (recorder: Recorder) => void,
): Promise<string> {
  const recorder = await output.createRecorder({ maxDuration: maxSec })
  return new Promise((resolve, reject) => {
    const onEndedFromOutside = (error: Error) => {
      console.warn('A recording was cut short', error)
      // Returns what was recorded so far. The video is usually intact, as when the app went to the
      // background or the storage is full.
      resolve(recorder.filePath)
    }
    recorder.startRecording(resolve, onEndedFromOutside).then(() => started(recorder), reject)
  })
}
