import {
  type CSSProperties,
  type ReactElement,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
} from 'react'
import { View } from 'react-native'
import { addFile } from '../files/files.web'
import { PlatformError } from '../phone/error'
import { type Recording, recordStream } from '../videos/mediaRecording.web'
import type { CameraProps, RecordedVideo } from './Camera.types'
import { drawCamera, HEIGHT, nameSide, WIDTH } from './cameraPicture.web'
import { soundtrackOf } from './soundtrack.web'

export type { CameraHandle, CameraInfo, CameraProps, RecordedVideo } from './Camera.types'

const BIT_RATE = 6_000_000
const FRAME_MS = 30

export function Camera(props: CameraProps): ReactElement {
  const { camera, active, mode, sound = false, fps = 30, ref } = props
  const canvas = useRef<HTMLCanvasElement>(null)
  const stream = useRef<MediaStream>(null)
  const recording = useRef<() => void>(null)
  /** Set by `stop`, which may be called while the soundtrack is still loading. */
  const isStopped = useRef(false)

  const draw = useEffectEvent((video: HTMLVideoElement, pretended: boolean) => {
    const context = canvas.current?.getContext('2d')
    if (!context || video.videoWidth === 0) return
    drawCamera(context, video, props.zoom?.get() ?? 1)
    if (pretended) nameSide(context, camera.side)
  })
  const ready = useEffectEvent(() => props.onReady?.())
  const failed = useEffectEvent((cause: Error) => {
    const code = cause.name === 'NotReadableError' ? 'busy' : 'failed'
    props.onError?.(new PlatformError(code, 'The camera could not be opened.', { cause }))
  })
  const withSound = sound && mode === 'video'
  useEffect(() => {
    if (!active) return
    let gone = false
    let frame = 0
    const video = document.createElement('video')
    const open = async () => {
      const opened = await navigator.mediaDevices.getUserMedia({
        video: { deviceId: { exact: camera.id }, width: { ideal: 1280 }, height: { ideal: 720 } },
        audio: withSound,
      })
      if (gone) return stop(opened)
      stream.current = opened
      const pretended = /^fake/i.test(opened.getVideoTracks()[0]?.label ?? '')
      video.muted = true
      video.srcObject = opened
      await video.play()
      if (gone) return
      let drawnAt = 0
      const step = (now: number) => {
        // Render no more often than a camera delivers frames.
        if (now - drawnAt > FRAME_MS) {
          drawnAt = now
          draw(video, pretended)
        }
        frame = requestAnimationFrame(step)
      }
      step(performance.now())
      ready()
    }
    open().catch((cause) => {
      if (!gone) failed(cause)
    })
    return () => {
      gone = true
      cancelAnimationFrame(frame)
      recording.current?.()
      stop(stream.current)
      stream.current = null
      video.srcObject = null
    }
  }, [camera.id, active, withSound])

  useImperativeHandle(ref, () => ({
    async capture() {
      const picture = canvas.current
      const blob =
        picture && stream.current
          ? await new Promise<Blob | null>((resolve) => picture.toBlob(resolve, 'image/jpeg', 0.9))
          : null
      if (!blob) throw new PlatformError('failed', 'The photo could not be taken.')
      return addFile(blob, 'photo.jpg')
    },
    async record({ maxSec, soundtrack, onStarted }) {
      if (!canvas.current || !stream.current || recording.current) {
        throw new PlatformError('failed', 'The video could not be recorded.')
      }
      isStopped.current = false
      const pictures = canvas.current.captureStream(fps)
      const heard = stream.current.getAudioTracks()
      // If the soundtrack fails to load, record without it.
      const music = soundtrack ? await soundtrackOf(soundtrack).catch(() => undefined) : undefined
      const all = new MediaStream([...pictures.getTracks(), ...(music?.tracks ?? heard)])
      try {
        return await untilStopped(recordStream(all, BIT_RATE), maxSec, (end) => {
          recording.current = end
          music?.play()
          onStarted?.()
          if (isStopped.current) end()
        })
      } catch (cause) {
        throw new PlatformError('failed', 'The video could not be recorded.', { cause })
      } finally {
        recording.current = null
        music?.end()
        stop(pictures)
      }
    },
    stop() {
      isStopped.current = true
      recording.current?.()
    },
    focus() {},
  }))

  return (
    <View style={props.style} testID={props.testID}>
      <canvas ref={canvas} width={WIDTH} height={HEIGHT} style={pictureStyle} />
    </View>
  )
}

async function untilStopped(
  recording: Recording,
  maxSec: number,
  started: (end: () => void) => void,
): Promise<RecordedVideo> {
  const from = performance.now()
  await new Promise<void>((resolve) => {
    const late = setTimeout(resolve, maxSec * 1000)
    started(() => {
      clearTimeout(late)
      resolve()
    })
  })
  const durationSec = (performance.now() - from) / 1000
  return { address: await recording.stop(), durationSec, width: WIDTH, height: HEIGHT }
}

function stop(stream: MediaStream | null): void {
  for (const track of stream?.getTracks() ?? []) track.stop()
}

const pictureStyle: CSSProperties = {
  position: 'absolute',
  width: '100%',
  height: '100%',
  objectFit: 'cover',
}
