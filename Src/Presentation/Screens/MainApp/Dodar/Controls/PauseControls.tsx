import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { type Player, usePlayer } from '@/Presentation/Components/Player/player'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { clockTime, inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useScene } from '../stage'
import { ScrubBar } from './ScrubBar'
import { progressOf, secondsAt } from './scrub'
import { useDelayed } from './useDelayed'

interface PauseControlsProps {
  player: Player
  still?: string
  isPaused: boolean
}

const LINGER_MS = 380

/** The time and the seek bar, shown while the person has paused the video. */
export function PauseControls({ player, still, isPaused }: PauseControlsProps) {
  const [scrubbed, setScrubbed] = useState<number>()
  const isShown = useDelayed(isPaused || scrubbed !== undefined, 0, LINGER_MS)
  if (!isShown) return null
  return (
    <Animated.View
      entering={FadeIn.duration(120)}
      exiting={FadeOut.duration(180)}
      style={styles.zone}
    >
      <Place player={player} still={still} scrubbed={scrubbed} onScrub={setScrubbed} />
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

interface PlaceProps extends Omit<PauseControlsProps, 'isPaused'> {
  /** The position that the finger has dragged to, from 0 to 1; `undefined`: no finger is down. */
  scrubbed?: number
  onScrub(progress?: number): void
}

function Place({ player, still, scrubbed, onScrub }: PlaceProps) {
  const { language } = useTranslation()
  const isMoving = useScene((scene) => scene.isPagingGestureActive)
  const duration = usePlayer(player, (life) => life.durationSec)
  const position = usePlayer(player, (life) => life.positionSec)
  const shown = scrubbed === undefined ? position : secondsAt(scrubbed, duration)
  return (
    <>
      <CommonTypography variant="semiRegular" fontFamily="Bold" textStyle={styles.time}>
        {inDigits(`${clockTime(shown)} / ${clockTime(duration)}`, language)}
      </CommonTypography>
      <ScrubBar
        progress={progressOf(position, duration)}
        isOff={duration <= 0 || isMoving}
        still={still}
        onScrub={onScrub}
        onDone={(progress) => player.seek(secondsAt(progress, duration))}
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
