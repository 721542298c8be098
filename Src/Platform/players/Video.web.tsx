import {
  type CSSProperties,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { View } from 'react-native'
import { displayUri } from '../files/files'
import { appState, onAppState } from '../frame/appState'
import type { VideoProblem, VideoProps } from './Video.types'
import { BUSY } from './videoProblem'

export type { VideoHandle, VideoProblem, VideoProps } from './Video.types'

const POSITION_MS = 500
/** If `aheadSec` is at most this, a paused video loads only metadata: "auto" may load all of it. */
const LITTLE_SEC = 3

export function Video(props: VideoProps) {
  const { source, paused, muted = false, loop = false, rate = 1, fit = 'contain', ref } = props
  const element = useRef<HTMLVideoElement>(null)
  const [active, setActive] = useState(() => appState() !== 'background')
  const [silenced, setSilenced] = useState(false)
  const reported = useRef({ loaded: false, playing: false, buffering: false, positionAt: 0 })

  useEffect(() => onAppState((state) => setActive(state !== 'background')), [])

  useEffect(() => {
    const video = element.current
    if (!video || !source) return
    reported.current.loaded = false
    video.src = displayUri(source)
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
      if (error.name === 'NotAllowedError') setSilenced(true)
    })
  })
  const playing = source !== null && !paused && active
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again when one of these changes
  useEffect(() => {
    if (playing) play()
    else element.current?.pause()
  }, [playing, source, silenced])
  useEffect(() => {
    if (!silenced) return
    const restore = () => setSilenced(false)
    window.addEventListener('click', restore, { once: true })
    return () => window.removeEventListener('click', restore)
  }, [silenced])

  useImperativeHandle(ref, () => ({
    play,
    pause: () => element.current?.pause(),
    seek(sec) {
      if (element.current) element.current.currentTime = sec
    },
  }))

  const tellPlaying = (on: boolean) => {
    if (reported.current.playing === on) return
    reported.current.playing = on
    props.onPlaying?.(on)
  }
  const tellBuffering = (on: boolean) => {
    if (reported.current.buffering === on) return
    reported.current.buffering = on
    props.onBuffering?.(on)
  }
  const tellLoaded = () => {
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
        muted={muted || silenced}
        playsInline
        preload={
          paused && props.buffer && props.buffer.aheadSec <= LITTLE_SEC ? 'metadata' : 'auto'
        }
        style={{ ...videoStyle, objectFit: fit }}
        onLoadStart={() => tellBuffering(true)}
        onLoadedMetadata={tellLoaded}
        onDurationChange={tellLoaded}
        onLoadedData={props.onFirstFrame}
        onCanPlay={() => tellBuffering(false)}
        onWaiting={() => {
          tellBuffering(true)
          tellPlaying(false)
        }}
        onPlaying={() => {
          tellBuffering(false)
          tellPlaying(true)
        }}
        onPause={() => tellPlaying(false)}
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
          if (playing) play()
        }}
        onError={({ currentTarget: { error, currentSrc } }) => {
          tellBuffering(false)
          if (error) void problemOf(error, currentSrc).then((problem) => props.onError?.(problem))
        }}
      />
    </View>
  )
}

async function problemOf({ code, message }: MediaError, source: string): Promise<VideoProblem> {
  if (code === MediaError.MEDIA_ERR_NETWORK) return { kind: 'network', message }
  if (code === MediaError.MEDIA_ERR_DECODE || message.includes('DEMUXER')) {
    return { kind: 'media', message }
  }
  // Browsers report a missing file and an unreachable server alike, so ask for the status.
  const status = await fetch(source, { method: 'HEAD' }).then(
    (reply) => reply.status,
    () => 0,
  )
  const isFinal = status > 0 && status < 500 && !BUSY.includes(status)
  return { kind: isFinal ? 'media' : 'network', message }
}

const videoStyle: CSSProperties = { position: 'absolute', inset: 0, width: '100%', height: '100%' }
