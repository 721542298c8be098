import { Gesture } from 'react-native-gesture-handler'
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'

interface Swipes {
  /** After a swipe to the left. */
  handleSwipeToNext(): void
  handleSwipeToPrev(): void
  handleSwipeDown(): void
  /** A drag has started or ended. */
  onDrag(on: boolean): void
}

const FIRST_MOVE = 25
const SWIPE_DOWN_THRESHOLD = 80
/** As a share of the window's width. */
const SWIPE_THRESHOLD = 0.2
const SPEED = { down: 400, aside: 300 }
const AWAY_MS = 200
const BACK_MS = 180

/** Moves the stories with the finger: sideways to another author, down to close them. */
export function useStorySwipes({
  handleSwipeToNext,
  handleSwipeToPrev,
  handleSwipeDown,
  onDrag,
}: Swipes) {
  const { RWidth: width, RHeight: height } = useResponsiveSize()
  const x = useSharedValue(0)
  const y = useSharedValue(0)
  const from = useSharedValue({ x: 0, y: 0 })

  const turn = (direction: 1 | -1, onTurned: () => void) => {
    'worklet'
    y.value = withTiming(0, { duration: BACK_MS })
    x.value = withTiming(-direction * width, { duration: AWAY_MS }, (isDone) => {
      scheduleOnRN(onTurned)
      // The next swipe has interrupted this animation.
      if (!isDone) return
      x.value = direction * width
      x.value = withTiming(0, { duration: BACK_MS })
    })
  }

  const swipe = Gesture.Pan()
    .maxPointers(1)
    .activeOffsetX([-FIRST_MOVE, FIRST_MOVE])
    .activeOffsetY(FIRST_MOVE)
    .onBegin(({ absoluteX, absoluteY }) => {
      from.value = { x: absoluteX, y: absoluteY }
    })
    .onStart(() => {
      scheduleOnRN(onDrag, true)
    })
    .onUpdate(({ translationX, translationY }) => {
      const isDown = translationY > Math.abs(translationX)
      x.value = isDown ? 0 : translationX
      y.value = isDown ? translationY : 0
    })
    .onEnd(({ absoluteX, absoluteY, velocityX, velocityY }, isWanted) => {
      scheduleOnRN(onDrag, false)
      // Not the event's translation: on a busy phone, it may leave out most of the swipe.
      const [aside, down] = [absoluteX - from.value.x, absoluteY - from.value.y]
      const far = width * SWIPE_THRESHOLD + FIRST_MOVE
      const isAside = down <= Math.abs(aside)
      if (!isWanted) {
        x.value = withTiming(0, { duration: BACK_MS })
        y.value = withTiming(0, { duration: BACK_MS })
      } else if (!isAside && (down > SWIPE_DOWN_THRESHOLD + FIRST_MOVE || velocityY > SPEED.down)) {
        y.value = withTiming(height, { duration: AWAY_MS }, (isDone) => {
          if (isDone) scheduleOnRN(handleSwipeDown)
        })
      } else if (isAside && (aside < -far || velocityX < -SPEED.aside)) {
        turn(1, handleSwipeToNext)
      } else if (isAside && (aside > far || velocityX > SPEED.aside)) {
        turn(-1, handleSwipeToPrev)
      } else {
        x.value = withTiming(0, { duration: BACK_MS })
        y.value = withTiming(0, { duration: BACK_MS })
      }
    })

  const moved = useAnimatedStyle(() => ({
    transform: [{ translateX: x.value }, { translateY: y.value }],
  }))
  return { swipe, moved }
}
