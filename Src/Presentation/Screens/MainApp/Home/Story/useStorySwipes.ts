import { Gesture } from 'react-native-gesture-handler'
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'

interface SwipeHandlers {
  /** After a swipe to the left. */
  handleSwipeToNext(): void
  handleSwipeToPrev(): void
  handleSwipeDown(): void
  /** A drag has started or ended. */
  onDrag(on: boolean): void
}

const MIN_MOVE = 25
const SWIPE_DOWN_THRESHOLD = 80
/** As a share of the window's width. */
const SWIPE_THRESHOLD = 0.2
const MIN_SPEED = { down: 400, sideways: 300 }
const LEAVE_MS = 200
const RETURN_MS = 180

/** Moves the stories with the finger: sideways to another author, down to close them. */
export function useStorySwipes({
  handleSwipeToNext,
  handleSwipeToPrev,
  handleSwipeDown,
  onDrag,
}: SwipeHandlers) {
  const { RWidth: width, RHeight: height } = useResponsiveSize()
  const x = useSharedValue(0)
  const y = useSharedValue(0)
  const start = useSharedValue({ x: 0, y: 0 })

  const switchAuthor = (direction: 1 | -1, onSwitched: () => void) => {
    'worklet'
    y.value = withTiming(0, { duration: RETURN_MS })
    x.value = withTiming(-direction * width, { duration: LEAVE_MS }, (isFinished) => {
      scheduleOnRN(onSwitched)
      // The next swipe has interrupted this animation.
      if (!isFinished) return
      x.value = direction * width
      x.value = withTiming(0, { duration: RETURN_MS })
    })
  }

  const swipe = Gesture.Pan()
    .maxPointers(1)
    .activeOffsetX([-MIN_MOVE, MIN_MOVE])
    .activeOffsetY(MIN_MOVE)
    .onBegin(({ absoluteX, absoluteY }) => {
      start.value = { x: absoluteX, y: absoluteY }
    })
    .onStart(() => {
      scheduleOnRN(onDrag, true)
    })
    .onUpdate(({ translationX, translationY }) => {
      const isDown = translationY > Math.abs(translationX)
      x.value = isDown ? 0 : translationX
      y.value = isDown ? translationY : 0
    })
    .onEnd(({ absoluteX, absoluteY, velocityX, velocityY }, isSuccess) => {
      scheduleOnRN(onDrag, false)
      // Not the event's translation: on a busy phone, it may leave out most of the swipe.
      const [dx, dy] = [absoluteX - start.value.x, absoluteY - start.value.y]
      const minDistance = width * SWIPE_THRESHOLD + MIN_MOVE
      const isSideways = dy <= Math.abs(dx)
      if (!isSuccess) {
        x.value = withTiming(0, { duration: RETURN_MS })
        y.value = withTiming(0, { duration: RETURN_MS })
      } else if (
        !isSideways &&
        (dy > SWIPE_DOWN_THRESHOLD + MIN_MOVE || velocityY > MIN_SPEED.down)
      ) {
        y.value = withTiming(height, { duration: LEAVE_MS }, (isFinished) => {
          if (isFinished) scheduleOnRN(handleSwipeDown)
        })
      } else if (isSideways && (dx < -minDistance || velocityX < -MIN_SPEED.sideways)) {
        switchAuthor(1, handleSwipeToNext)
      } else if (isSideways && (dx > minDistance || velocityX > MIN_SPEED.sideways)) {
        switchAuthor(-1, handleSwipeToPrev)
      } else {
        x.value = withTiming(0, { duration: RETURN_MS })
        y.value = withTiming(0, { duration: RETURN_MS })
      }
    })

  const movedStyle = useAnimatedStyle(() => ({
    transform: [{ translateX: x.value }, { translateY: y.value }],
  }))
  return { swipe, moved: movedStyle }
}
