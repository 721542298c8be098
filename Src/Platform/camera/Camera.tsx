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
import { toFileUrl } from '../files/fileName'
import { moveToCache } from '../files/moveToCache'
import { PlatformError } from '../phone/error'
import { readVideoInfo } from '../videos/videoFacts'
import type { CameraProps } from './Camera.types'
import { findDevice } from './cameras'

export type { CameraHandle, CameraInfo, CameraProps, RecordedVideo } from './Camera.types'

const BIT_RATE = 6_000_000
const MAX_START_MS = 8000
// Messages of errors to ignore: the camera is not open yet, or closing as its screen is left.
const HARMLESS_ERROR = /cancell?ed|not (yet )?(active|ready)|closed/i

export function Camera(props: CameraProps): ReactElement | null {
  const { camera, active, mode, sound = false, fps = 30, zoom, onReady, onError, ref } = props
  const device = findDevice(camera.id)
  const view = useRef<CameraRef>(null)
  const activeRecorder = useRef<Recorder>(null)
  const isStopRequested = useRef(false)
  const [isTorchOn, setTorchOn] = useState(false)
  const photoOutput = usePhotoOutput({ containerFormat: 'jpeg' })
  const videoOutput = useVideoOutput({
    targetResolution: CommonResolutions.FHD_16_9,
    targetBitRate: BIT_RATE,
    enableAudio: sound,
  })

  useImperativeHandle(ref, () => ({
    async capture() {
      try {
        const { filePath } = await photoOutput.capturePhotoToFile(
          { flashMode: 'off', enableDistortionCorrection: device?.supportsDistortionCorrection },
          {},
        )
        return await moveToCache(toFileUrl(filePath), 'photo.jpg')
      } catch (cause) {
        throw new PlatformError('failed', 'The photo could not be taken.', { cause })
      }
    },
    async record({ flash, maxSec, onStarted }) {
      isStopRequested.current = false
      setTorchOn(flash && camera.flash)
      // Keeps the screen on: if it turns off, the recording ends.
      activateKeepAwakeAsync().catch(() => {})
      try {
        const path = await recordVideo(videoOutput, maxSec, (recorder) => {
          activeRecorder.current = recorder
          if (isStopRequested.current) stopRecorder(recorder)
          else onStarted?.()
        })
        const url = await moveToCache(toFileUrl(path), 'video.mp4')
        const info = await readVideoInfo(url)
        if (!info) throw new Error('The recording cannot be read.')
        return { address: url, ...info }
      } catch (cause) {
        throw new PlatformError('failed', 'The video could not be recorded.', { cause })
      } finally {
        activeRecorder.current = null
        setTorchOn(false)
        deactivateKeepAwake().catch(() => {})
      }
    },
    stop() {
      isStopRequested.current = true
      if (activeRecorder.current) stopRecorder(activeRecorder.current)
    },
    focus(x, y) {
      // `focusTo` rejects if the next call comes too soon.
      if (camera.focus) view.current?.focusTo({ x, y }).catch(() => {})
    },
  }))

  // Sets the zoom directly: the package's `zoom` needs a further package for shared values.
  const applyZoom = (factor: number) => {
    // `setZoom` rejects if the next call comes too soon.
    view.current?.controller?.setZoom(factor).catch(() => {})
  }
  useAnimatedReaction(
    () => zoom?.get(),
    (factor) => {
      if (factor !== undefined) runOnJS(applyZoom)(factor)
    },
  )

  // Calls `onError` if the camera has not started in time: the package does not report that.
  const [readyId, setReadyId] = useState<string>()
  const isStarting = active && readyId !== camera.id
  const reportTimeout = useEffectEvent(() =>
    onError?.(new PlatformError('failed', 'The camera does not start.')),
  )
  useEffect(() => {
    if (!isStarting) return
    const timer = setTimeout(reportTimeout, MAX_START_MS)
    return () => clearTimeout(timer)
  }, [isStarting])
  const reportedId = useRef<string>(undefined)
  const reportReady = () => {
    // The zoom is reset each time a camera is set up.
    if (zoom) applyZoom(zoom.get())
    // The package reports a start in two ways: call `onReady` only once.
    if (reportedId.current === camera.id) return
    reportedId.current = camera.id
    setReadyId(camera.id)
    onReady?.()
  }
  const reportError = (error: PlatformError) => {
    reportedId.current = undefined
    onError?.(error)
  }
  useEffect(() => {
    if (active) return
    reportedId.current = undefined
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
          outputs={[mode === 'photo' ? photoOutput : videoOutput]}
          constraints={mode === 'video' ? [{ fps }] : []}
          torchMode={isTorchOn ? 'on' : 'off'}
          // Both are needed: if the camera was still open, only `onPreviewStarted` is called.
          onStarted={reportReady}
          onPreviewStarted={reportReady}
          onInterruptionStarted={() =>
            reportError(new PlatformError('busy', 'Another app uses the camera.'))
          }
          onInterruptionEnded={reportReady}
          onError={(cause) => {
            if (HARMLESS_ERROR.test(cause.message)) return
            reportError(new PlatformError('failed', 'The camera could not be opened.', { cause }))
          }}
        />
      )}
    </View>
  )
}

const stopRecorder = (recorder: Recorder) => void recorder.stopRecording().catch(() => {})

async function recordVideo(
  output: CameraVideoOutput,
  maxSec: number,
  onStarted: (recorder: Recorder) => void,
): Promise<string> {
  const recorder = await output.createRecorder({ maxDuration: maxSec })
  return new Promise((resolve, reject) => {
    const onInterrupted = (error: Error) => {
      console.warn('A recording was cut short', error)
      // Returns what was recorded so far. The video is usually intact, as when the app went to the
      // background or the storage is full.
      resolve(recorder.filePath)
    }
    recorder.startRecording(resolve, onInterrupted).then(() => onStarted(recorder), reject)
  })
}
