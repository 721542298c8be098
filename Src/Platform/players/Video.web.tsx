import {
  type CSSProperties,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { View } from 'react-native'
import { loadableUrl } from '../files/files'
import { appState, onAppState } from '../frame/appState'
import type { VideoProblem, VideoProps } from './Video.types'
import { RETRYABLE_STATUS } from './videoProblem'

export type { VideoHandle, VideoProblem, VideoProps } from './Video.types'

const POSITION_MS = 500
/** If `aheadSec` is at most this, a paused video loads only metadata: "auto" may load all of it. */
const METADATA_ONLY_SEC = 3

export function Video(props: VideoProps) {
  const { source, paused, muted = false, loop = false, rate = 1, fit = 'contain', ref } = props
  const element = useRef<HTMLVideoElement>(null)
  const [isActive, setIsActive] = useState(() => appState() !== 'background')
  const [isSilenced, setIsSilenced] = useState(false)
  const reported = useRef({ loaded: false, playing: false, buffering: false, positionAt: 0 })

  useEffect(() => onAppState((state) => setIsActive(state !== 'background')), [])

  useEffect(() => {
    const video = element.current
    if (!video || !source) return
    reported.current.loaded = false
    video.src = loadableUrl(source)
    return () => {
      video.removeAttribute('src')
      // `load` releases the old video. This takes longer than a frame, so wait for idle time.
      requestIdleCallback(() => !video.hasAttribute('src') && video.load(), { timeout: 500 })
    }
  }, [source])

  useEffect(() => {
    const video = element.current
    if (!video) return
    // A new source resets the rate to this default.
    video.defaultPlaybackRate = rate
    video.playbackRate = rate
  }, [rate])

  const play = useEffectEvent(() => {
    // Calling `play` on a video that is playing costs a slow phone several frames.
    if (!element.current?.paused) return
    element.current.play().catch((error: DOMException) => {
      // Browsers play no sound before the first tap: play without sound until then.
      if (error.name === 'NotAllowedError') setIsSilenced(true)
    })
  })
  const shouldPlay = source !== null && !paused && isActive
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again when one of these changes
  useEffect(() => {
    if (shouldPlay) play()
    else element.current?.pause()
  }, [shouldPlay, source, isSilenced])
  useEffect(() => {
    if (!isSilenced) return
    const unmute = () => setIsSilenced(false)
    window.addEventListener('click', unmute, { once: true })
    return () => window.removeEventListener('click', unmute)
  }, [isSilenced])

  useImperativeHandle(ref, () => ({
    play,
    pause: () => element.current?.pause(),
    seek(sec) {
      if (element.current) element.current.currentTime = sec
    },
  }))

  const reportPlaying = (isPlaying: boolean) => {
    if (reported.current.playing === isPlaying) return
    reported.current.playing = isPlaying
    props.onPlaying?.(isPlaying)
  }
  const reportBuffering = (isBuffering: boolean) => {
    if (reported.current.buffering === isBuffering) return
    reported.current.buffering = isBuffering
    props.onBuffering?.(isBuffering)
  }
  const reportLoaded = () => {
    const durationSec = element.current?.duration ?? 0
    // A recorded file has no duration until it has been read to its end.
    if (reported.current.loaded || !Number.isFinite(durationSec)) return
    reported.current.loaded = true
    props.onLoad?.({ durationSec })
  }

  return (
    <View style={props.style} testID={props.testID}>
      <video
        ref={element}
        muted={muted || isSilenced}
        playsInline
        preload={
          paused && props.buffer && props.buffer.aheadSec <= METADATA_ONLY_SEC ? 'metadata' : 'auto'
        }
        style={{ ...videoStyle, objectFit: fit }}
        onLoadStart={() => reportBuffering(true)}
        onLoadedMetadata={reportLoaded}
        onDurationChange={reportLoaded}
        onLoadedData={props.onFirstFrame}
        onCanPlay={() => reportBuffering(false)}
        onWaiting={() => {
          reportBuffering(true)
          reportPlaying(false)
        }}
        onPlaying={() => {
          reportBuffering(false)
          reportPlaying(true)
        }}
        onPause={() => reportPlaying(false)}
        onTimeUpdate={(event) => {
          const now = Date.now()
          if (now - reported.current.positionAt < POSITION_MS - 50 || event.currentTarget.paused)
            return
          reported.current.positionAt = now
          props.onPosition?.(event.currentTarget.currentTime)
        }}
        onEnded={(event) => {
          props.onEnd?.()
          if (!loop) return
          event.currentTarget.currentTime = 0
          if (shouldPlay) play()
        }}
        onError={({ currentTarget: { error, currentSrc } }) => {
          reportBuffering(false)
          if (error) void findProblem(error, currentSrc).then((problem) => props.onError?.(problem))
        }}
      />
    </View>
  )
}

async function findProblem({ code, message }: MediaError, source: string): Promise<VideoProblem> {
  if (code === MediaError.MEDIA_ERR_NETWORK) return { kind: 'network', message }
  if (code === MediaError.MEDIA_ERR_DECODE || message.includes('DEMUXER')) {
    return { kind: 'media', message }
  }
  // Browsers report a missing file and an unreachable server alike, so ask for the status.
  const status = await fetch(source, { method: 'HEAD' }).then(
    (response) => response.status,
    () => 0,
  )
  const isFinal = status > 0 && status < 500 && !RETRYABLE_STATUS.includes(status)
  return { kind: isFinal ? 'media' : 'network', message }
}

const videoStyle: CSSProperties = { position: 'absolute', inset: 0, width: '100%', height: '100%' }
