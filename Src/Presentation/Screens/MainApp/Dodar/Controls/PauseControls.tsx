import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { type Player, usePlayer } from '@/Presentation/Components/Player/player'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { formatDigits, formatDuration } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { usePagerState } from '../pagerStore'
import { ScrubBar } from './ScrubBar'
import { progressOf, secondsAt } from './scrub'
import { useDelayed } from './useDelayed'

interface PauseControlsProps {
  player: Player
  thumbnail?: string
  isPaused: boolean
}

const HIDE_DELAY_MS = 380

/** The time and the seek bar, shown while the person has paused the video. */
export function PauseControls({ player, thumbnail, isPaused }: PauseControlsProps) {
  const [scrubProgress, setScrubProgress] = useState<number>()
  const isShown = useDelayed(isPaused || scrubProgress !== undefined, 0, HIDE_DELAY_MS)
  if (!isShown) return null
  return (
    <Animated.View
      entering={FadeIn.duration(120)}
      exiting={FadeOut.duration(180)}
      style={styles.zone}
    >
      <SeekControls
        player={player}
        thumbnail={thumbnail}
        scrubProgress={scrubProgress}
        onScrub={setScrubProgress}
      />
    </Animated.View>
  )
}

/** The play icon in the middle of a paused video. */
export function PausedBadge() {
  return (
    <View aria-hidden style={styles.middle}>
      <View style={styles.badge}>
        <Icon name="play" size={40} color="white" style={styles.glyph} />
      </View>
    </View>
  )
}

interface SeekControlsProps extends Omit<PauseControlsProps, 'isPaused'> {
  /** The position that the finger has dragged to, from 0 to 1; `undefined`: no finger is down. */
  scrubProgress?: number
  onScrub(progress?: number): void
}

function SeekControls({ player, thumbnail, scrubProgress, onScrub }: SeekControlsProps) {
  const { language } = useTranslation()
  const isSwiping = usePagerState((state) => state.isPagingGestureActive)
  const durationSec = usePlayer(player, (state) => state.durationSec)
  const positionSec = usePlayer(player, (state) => state.positionSec)
  const shownSec = scrubProgress === undefined ? positionSec : secondsAt(scrubProgress, durationSec)
  return (
    <>
      <CommonTypography variant="semiRegular" fontFamily="Bold" textStyle={styles.time}>
        {formatDigits(`${formatDuration(shownSec)} / ${formatDuration(durationSec)}`, language)}
      </CommonTypography>
      <ScrubBar
        progress={progressOf(positionSec, durationSec)}
        isDisabled={durationSec <= 0 || isSwiping}
        thumbnail={thumbnail}
        onScrub={onScrub}
        onSeek={(progress) => player.seek(secondsAt(progress, durationSec))}
      />
    </>
  )
}

const styles = StyleSheet.create({
  middle: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 80,
    height: 80,
    borderRadius: 40,
    backgroundColor: 'rgba(0,0,0,0.3)',
  },
  // Moves the triangle to the centre: in the icon it lies too far left.
  glyph: { marginLeft: 5 },
  zone: {
    position: 'absolute',
    left: 16,
    right: 84,
    bottom: 6,
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 12,
    pointerEvents: 'box-none',
  },
  time: { color: 'white', lineHeight: 26, pointerEvents: 'none' },
})
