import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated'

/**
 * Runs the code of the gesture and animation packages early. At their first use it would take half
 * a second on a cheap phone: too long for the tap that opens something.
 */
export const preloadAnimations = () => [
  Animated.View,
  useAnimatedStyle,
  withTiming,
  Gesture.Pan,
  GestureDetector,
]
