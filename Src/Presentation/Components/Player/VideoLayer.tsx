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
  /** Whether this video may have a player: only a few can have one at a time. */
  isHeld: boolean
  shouldPlay: boolean
  isInView: boolean
  isMuted: boolean
  isFast?: boolean
  /** `almost`: like `cover` if that crops little of the video, else like `contain`. */
  fit?: 'cover' | 'contain' | 'almost'
  /** Aspect ratio (width / height) of the available space, for `almost`. */
  place?: number
  /** How many seconds to buffer ahead while the video is in view. */
  aheadSec: number
  onPlaying(on: boolean): void
  onLoop?(): void
}

// Seconds to buffer before a video starts, and while it is out of view (`WAITING_SEC`). Kept low,
// as many users have only 1 GB of mobile data a day.
const START_SEC = 0.8
const WAITING_SEC = 3

/** The largest share of the video that `almost` may crop. */
const CUT = 0.15

/** Turns `almost` into `cover` or `contain`, by the aspect ratio of the thumbnail. */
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

/** A video, with its thumbnail until it plays. */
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
  /**
   * Number of the player that has begun to play. The thumbnail stays until then: a player that was
   * prepared off screen does not paint at once.
   */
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
            // Android also reports the position of a video that has not begun to play: ignore 0.
            // Each `setMoved` costs memory, even with the same number.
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
