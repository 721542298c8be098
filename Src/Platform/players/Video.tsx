import { useEventListener } from 'expo'
import { useVideoPlayer, VideoView } from 'expo-video'
import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { loadableUrl } from '../files/files'
import { appState, onAppState } from '../frame/appState'
import type { VideoProps } from './Video.types'
import { toVideoProblem } from './videoProblem'

export type { VideoHandle, VideoProblem, VideoProps } from './Video.types'

export function Video(props: VideoProps) {
  const { source, paused, muted = false, loop = false, rate = 1, fit = 'contain', buffer } = props
  const { cached = false, ref } = props
  // Created without a source: otherwise each new source would create another player.
  const player = useVideoPlayer(null, (newPlayer) => {
    newPlayer.timeUpdateEventInterval = 0.5
  })
  const isLoaded = useRef(false)

  useEffect(() => {
    player.muted = muted
    player.loop = loop
    player.preservesPitch = true
    player.playbackRate = rate
  }, [player, muted, loop, rate])

  const aheadSec = buffer?.aheadSec
  const startSec = buffer?.startSec
  useEffect(() => {
    if (aheadSec === undefined || startSec === undefined) return
    player.bufferOptions = {
      preferredForwardBufferDuration: aheadSec,
      minBufferForPlayback: startSec,
    }
  }, [player, aheadSec, startSec])

  useEffect(() => {
    isLoaded.current = false
    const uri = source && loadableUrl(source)
    player.replaceAsync(uri ? { uri, useCaching: cached && uri.startsWith('http') } : null).catch(
      // Ignore the error: the player also reports it by `statusChange`, unless it was released.
      () => {},
    )
  }, [player, source, cached])

  // Pauses in the background and resumes afterwards. The package pauses only videos that are
  // already playing, and never resumes them.
  const updatePlayback = useEffectEvent(() => {
    if (paused || appState() === 'background') player.pause()
    else player.play()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again when one of these changes
  useEffect(() => updatePlayback(), [player, paused])
  useEffect(() => onAppState(() => updatePlayback()), [])

  useEventListener(player, 'statusChange', ({ status, error }) => {
    if (status === 'error') props.onError?.(toVideoProblem(error?.message ?? ''))
    if (status === 'readyToPlay' && !isLoaded.current) {
      isLoaded.current = true
      props.onLoad?.({ durationSec: Math.max(0, player.duration) })
    }
    props.onBuffering?.(status === 'loading')
  })
  useEventListener(player, 'playingChange', ({ isPlaying }) => props.onPlaying?.(isPlaying))
  useEventListener(player, 'timeUpdate', ({ currentTime }) => props.onPosition?.(currentTime))
  // A player without a source reports at once that it has come to the end: ignore that.
  useEventListener(player, 'playToEnd', () => isLoaded.current && props.onEnd?.())

  useImperativeHandle(ref, () => ({
    play() {
      player.play()
    },
    pause() {
      player.pause()
    },
    seek(sec) {
      player.currentTime = sec
    },
  }))

  return (
    <View style={props.style} testID={props.testID}>
      <VideoView
        player={player}
        contentFit={fit}
        nativeControls={false}
        // Only a TextureView scrolls, rotates and is clipped together with the views around it.
        surfaceType="textureView"
        onFirstFrameRender={props.onFirstFrame}
        style={StyleSheet.absoluteFill}
      />
    </View>
  )
}
