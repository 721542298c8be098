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
  mayHavePlayer: boolean
  shouldPlay: boolean
  isInView: boolean
  isMuted: boolean
  isFast?: boolean
  /** `almost`: like `cover` if that crops little of the video, else like `contain`. */
  fit?: 'cover' | 'contain' | 'almost'
  /** Aspect ratio (width / height) of the available space, for `almost`. */
  spaceRatio?: number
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
const MAX_CROP = 0.15

/** Turns `almost` into `cover` or `contain`, by the aspect ratio of the thumbnail. */
function useFit(requestedFit: VideoLayerProps['fit'] = 'contain', spaceRatio = 0) {
  const [videoRatio, setVideoRatio] = useState(0)
  const visibleShare =
    videoRatio && spaceRatio && Math.min(spaceRatio / videoRatio, videoRatio / spaceRatio)
  return {
    fit:
      requestedFit !== 'almost'
        ? requestedFit
        : visibleShare >= 1 - MAX_CROP
          ? ('cover' as const)
          : ('contain' as const),
    onThumbnailLoad:
      requestedFit === 'almost'
        ? ({ width, height }: { width: number; height: number }) => setVideoRatio(width / height)
        : undefined,
  }
}

/** A video, with its thumbnail until it plays. */
export function VideoLayer({
  video,
  player,
  mayHavePlayer,
  shouldPlay,
  isInView,
  isMuted,
  isFast = false,
  fit: requestedFit,
  spaceRatio,
  aheadSec,
  onPlaying,
  onLoop,
}: VideoLayerProps) {
  const { fit, onThumbnailLoad } = useFit(requestedFit, spaceRatio)
  const phase = usePlayer(player, (state) => state.phase)
  const playerNumber = usePlayer(player, (state) => state.playerNumber)
  /**
   * Number of the player that has begun to play. The thumbnail stays until then: a player that was
   * prepared off screen does not paint at once.
   */
  const [startedPlayer, setStartedPlayer] = useState<number>()

  useEffect(() => {
    if (mayHavePlayer) return onReconnect(() => player.dispatch({ type: 'reconnected' }))
  }, [mayHavePlayer, player])
  useEffect(() => {
    player.dispatch({ type: 'wanted', shouldPlay })
  }, [shouldPlay, player])
  useEffect(() => {
    if (mayHavePlayer) return () => player.dispatch({ type: 'released' })
  }, [mayHavePlayer, player])
  useEffect(() => player.stopTimer, [player])

  return (
    <>
      {(phase !== 'showing' || startedPlayer !== playerNumber) && (
        <Picture
          source={video.videoThumbnail || null}
          fit={fit}
          onLoad={onThumbnailLoad}
          style={styles.fill}
        />
      )}
      {mayHavePlayer && (phase === 'loading' || phase === 'showing') && (
        <Video
          key={playerNumber}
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
            // Each `setStartedPlayer` costs memory, even with the same number.
            if (sec > 0 && startedPlayer !== playerNumber) setStartedPlayer(playerNumber)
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
