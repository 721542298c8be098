import type { ReactNode } from 'react'
import {
  type FlexStyle,
  Pressable,
  ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'

const CLOSE_DISTANCE = 100

interface BasicModalProps {
  isVisible: boolean
  children?: ReactNode
  /** Called by a swipe, a press on the backdrop and the back button: has to close the modal. */
  onSwipeComplete(): void
  position?: FlexStyle['justifyContent']
  swipDirection?: 'up' | 'down'
  modalStyle?: StyleProp<ViewStyle>
  scrollEnabled?: boolean
}

/** Content over a dimmed screen. A swipe closes it, unless the content scrolls. */
export function BasicModal({ isVisible, onSwipeComplete, ...rest }: BasicModalProps) {
  return (
    <FullScreen visible={isVisible} onBack={onSwipeComplete} transparent>
      <Content onSwipeComplete={onSwipeComplete} {...rest} />
    </FullScreen>
  )
}

function Content({
  children,
  onSwipeComplete,
  position = 'flex-end',
  swipDirection = 'down',
  modalStyle,
  scrollEnabled = false,
}: Omit<BasicModalProps, 'isVisible'>) {
  const { RHeight } = useResponsiveSize()
  const direction = swipDirection === 'down' ? 1 : -1
  const dragDistance = useSharedValue(0)
  const swipe = Gesture.Pan()
    // The swipe gesture would keep the content from scrolling.
    .enabled(!scrollEnabled)
    .onUpdate(({ translationY }) => {
      dragDistance.value = Math.max(0, translationY * direction)
    })
    .onEnd(() => {
      if (dragDistance.value > CLOSE_DISTANCE) scheduleOnRN(onSwipeComplete)
      else dragDistance.value = withTiming(0)
    })
  const dragStyle = useAnimatedStyle(() => ({
    transform: [{ translateY: dragDistance.value * direction }],
  }))
  return (
    <View style={[styles.screen, { justifyContent: position }, modalStyle]}>
      <Pressable
        aria-hidden
        tabIndex={-1}
        onPress={onSwipeComplete}
        style={[StyleSheet.absoluteFill, styles.backdrop]}
      />
      <GestureDetector gesture={swipe}>
        <Animated.View style={[{ maxHeight: RHeight - 60 }, dragStyle]}>
          <ScrollView scrollEnabled={scrollEnabled}>{children}</ScrollView>
        </Animated.View>
      </GestureDetector>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, paddingHorizontal: 10 },
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.5)' },
})
