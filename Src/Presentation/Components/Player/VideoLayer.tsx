import { useEffect, useState } from 'react'
import { StyleSheet } from 'react-native'
import { onReconnect } from '@/Platform/network/network'
import { Picture } from '@/Platform/photos/Picture'
import { Video } from '@/Platform/players/Video'
import type { FeelsData } from '@/Services/Posts/reading/records'
import { type Player, usePlayer } from './player'

interface VideoLayerProps {
  video: FeelsData
  player: Player
  /** One of the few videos that have a player at all. */
  isHeld: boolean
  shouldPlay: boolean
  isInView: boolean
  isMuted: boolean
  isFast?: boolean
  /** "cover" fills the place, whatever its shape; "almost" fills it where that cuts little away. */
  fit?: 'cover' | 'contain' | 'almost'
  /** Width over height of the place, for "almost". */
  place?: number
  /** How far ahead it loads while it is in view. */
  aheadSec: number
  onPlaying(on: boolean): void
  onLoop?(): void
}

// A gigabyte a day is what people pay for: those that wait load little more than their first picture.
const START_SEC = 0.8
const WAITING_SEC = 3

/** The most that filling the place may cut away. */
const CUT = 0.15

/** Learns the shape from the still picture, which is there first. */
function useFit(wanted: VideoLayerProps['fit'] = 'contain', place = 0) {
  const [shape, setShape] = useState(0)
  const kept = shape && place && Math.min(place / shape, shape / place)
  return {
    fit: wanted !== 'almost' ? wanted : kept >= 1 - CUT ? ('cover' as const) : ('contain' as const),
    onStill:
      wanted === 'almost'
        ? ({ width, height }: { width: number; height: number }) => setShape(width / height)
        : undefined,
  }
}

/** The moving picture, over a still one that is there from the first frame on. */
export function VideoLayer({
  video,
  player,
  isHeld,
  shouldPlay,
  isInView,
  isMuted,
  isFast = false,
  fit: wanted,
  place,
  aheadSec,
  onPlaying,
  onLoop,
}: VideoLayerProps) {
  const { fit, onStill } = useFit(wanted, place)
  const phase = usePlayer(player, (life) => life.phase)
  const number = usePlayer(player, (life) => life.player)
  /** The player that has moved. One that waited out of sight is not painted at once when it comes. */
  const [moved, setMoved] = useState<number>()

  useEffect(() => {
    if (isHeld) return onReconnect(() => player.dispatch({ type: 'reconnected' }))
  }, [isHeld, player])
  useEffect(() => {
    player.dispatch({ type: 'wanted', on: shouldPlay })
  }, [shouldPlay, player])
  useEffect(() => {
    if (isHeld) return () => player.dispatch({ type: 'released' })
  }, [isHeld, player])
  useEffect(() => player.end, [player])

  return (
    <>
      {(phase !== 'showing' || moved !== number) && (
        <Picture
          source={video.videoThumbnail || null}
          fit={fit}
          onLoad={onStill}
          style={styles.fill}
        />
      )}
      {isHeld && (phase === 'loading' || phase === 'showing') && (
        <Video
          key={number}
          ref={player.handle}
          source={video.videoUrl}
          paused={!shouldPlay}
          muted={isMuted}
          rate={isFast ? 2 : 1}
          loop
          cached
          fit={fit}
          buffer={{ aheadSec: isInView ? aheadSec : WAITING_SEC, startSec: START_SEC }}
          onLoad={({ durationSec }) => {
            const { positionSec } = player.read()
            if (positionSec > 0) player.handle.current?.seek(positionSec)
            player.dispatch({ type: 'loaded', durationSec })
          }}
          onFirstFrame={() => player.dispatch({ type: 'pictured' })}
          onPosition={(sec) => {
            // A phone also reports where a waiting one stands. Each call with the same number costs memory.
            if (sec > 0 && moved !== number) setMoved(number)
            player.dispatch({ type: 'at', sec })
          }}
          onPlaying={onPlaying}
          onEnd={() => {
            player.dispatch({ type: 'ended' })
            onLoop?.()
          }}
          onError={({ kind }) => player.dispatch({ type: 'failed', kind })}
          style={styles.fill}
        />
      )}
    </>
  )
}

const styles = StyleSheet.create({ fill: { ...StyleSheet.absoluteFill } })
