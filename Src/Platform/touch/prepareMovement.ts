import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated'

/**
 * The code of a package runs at its first use, and that of these two takes a cheap phone half a
 * second: too long for the first tap that opens something.
 */
export const prepareMovement = () => [
  Animated.View,
  useAnimatedStyle,
  withTiming,
  Gesture.Pan,
  GestureDetector,
]
