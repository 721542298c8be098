import {
  type CSSProperties,
  type ReactElement,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
} from 'react'
import { View } from 'react-native'
import { saveBlob } from '../files/files.web'
import { PlatformError } from '../phone/error'
import { type Recording, recordStream } from '../videos/mediaRecording.web'
import type { CameraProps, RecordedVideo } from './Camera.types'
import { drawCameraFrame, HEIGHT, labelSide, WIDTH } from './cameraPicture.web'
import { loadSoundtrack } from './soundtrack.web'

export type { CameraHandle, CameraInfo, CameraProps, RecordedVideo } from './Camera.types'

const BIT_RATE = 6_000_000
const FRAME_MS = 30

export function Camera(props: CameraProps): ReactElement {
  const { camera, active, mode, sound = false, fps = 30, ref } = props
  const canvas = useRef<HTMLCanvasElement>(null)
  const stream = useRef<MediaStream>(null)
  const stopRecording = useRef<() => void>(null)
  /** Set by `stop`, which may be called while the soundtrack is still loading. */
  const isStopRequested = useRef(false)

  const draw = useEffectEvent((video: HTMLVideoElement, isFakeCamera: boolean) => {
    const context = canvas.current?.getContext('2d')
    if (!context || video.videoWidth === 0) return
    drawCameraFrame(context, video, props.zoom?.get() ?? 1)
    if (isFakeCamera) labelSide(context, camera.side)
  })
  const reportReady = useEffectEvent(() => props.onReady?.())
  const reportError = useEffectEvent((cause: Error) => {
    const code = cause.name === 'NotReadableError' ? 'busy' : 'failed'
    props.onError?.(new PlatformError(code, 'The camera could not be opened.', { cause }))
  })
  const withSound = sound && mode === 'video'
  useEffect(() => {
    if (!active) return
    let isClosed = false
    let frame = 0
    const video = document.createElement('video')
    const open = async () => {
      const newStream = await navigator.mediaDevices.getUserMedia({
        video: { deviceId: { exact: camera.id }, width: { ideal: 1280 }, height: { ideal: 720 } },
        audio: withSound,
      })
      if (isClosed) return stopTracks(newStream)
      stream.current = newStream
      const isFakeCamera = /^fake/i.test(newStream.getVideoTracks()[0]?.label ?? '')
      video.muted = true
      video.srcObject = newStream
      await video.play()
      if (isClosed) return
      let drawnAt = 0
      const onFrame = (now: number) => {
        // Render no more often than a camera delivers frames.
        if (now - drawnAt > FRAME_MS) {
          drawnAt = now
          draw(video, isFakeCamera)
        }
        frame = requestAnimationFrame(onFrame)
      }
      onFrame(performance.now())
      reportReady()
    }
    open().catch((cause) => {
      if (!isClosed) reportError(cause)
    })
    return () => {
      isClosed = true
      cancelAnimationFrame(frame)
      stopRecording.current?.()
      stopTracks(stream.current)
      stream.current = null
      video.srcObject = null
    }
  }, [camera.id, active, withSound])

  useImperativeHandle(ref, () => ({
    async capture() {
      const element = canvas.current
      const blob =
        element && stream.current
          ? await new Promise<Blob | null>((resolve) => element.toBlob(resolve, 'image/jpeg', 0.9))
          : null
      if (!blob) throw new PlatformError('failed', 'The photo could not be taken.')
      return saveBlob(blob, 'photo.jpg')
    },
    async record({ maxSec, soundtrack, onStarted }) {
      if (!canvas.current || !stream.current || stopRecording.current) {
        throw new PlatformError('failed', 'The video could not be recorded.')
      }
      isStopRequested.current = false
      const videoStream = canvas.current.captureStream(fps)
      const microphoneTracks = stream.current.getAudioTracks()
      // If the soundtrack fails to load, record without it.
      const loadedSoundtrack = soundtrack
        ? await loadSoundtrack(soundtrack).catch(() => undefined)
        : undefined
      const combinedStream = new MediaStream([
        ...videoStream.getTracks(),
        ...(loadedSoundtrack?.tracks ?? microphoneTracks),
      ])
      try {
        return await recordUntilStopped(
          recordStream(combinedStream, BIT_RATE),
          maxSec,
          (finish) => {
            stopRecording.current = finish
            loadedSoundtrack?.play()
            onStarted?.()
            if (isStopRequested.current) finish()
          },
        )
      } catch (cause) {
        throw new PlatformError('failed', 'The video could not be recorded.', { cause })
      } finally {
        stopRecording.current = null
        loadedSoundtrack?.close()
        stopTracks(videoStream)
      }
    },
    stop() {
      isStopRequested.current = true
      stopRecording.current?.()
    },
    focus() {},
  }))

  return (
    <View style={props.style} testID={props.testID}>
      <canvas ref={canvas} width={WIDTH} height={HEIGHT} style={pictureStyle} />
    </View>
  )
}

/** Records for `maxSec`, or until `finish` is called, which `onStarted` receives. */
async function recordUntilStopped(
  recording: Recording,
  maxSec: number,
  onStarted: (finish: () => void) => void,
): Promise<RecordedVideo> {
  const startedAt = performance.now()
  await new Promise<void>((resolve) => {
    const timeout = setTimeout(resolve, maxSec * 1000)
    onStarted(() => {
      clearTimeout(timeout)
      resolve()
    })
  })
  const durationSec = (performance.now() - startedAt) / 1000
  return { address: await recording.stop(), durationSec, width: WIDTH, height: HEIGHT }
}

function stopTracks(stream: MediaStream | null): void {
  for (const track of stream?.getTracks() ?? []) track.stop()
}

const pictureStyle: CSSProperties = {
  position: 'absolute',
  width: '100%',
  height: '100%',
  objectFit: 'cover',
}
