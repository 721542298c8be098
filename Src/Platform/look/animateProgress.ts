import { Easing, ReduceMotion, withTiming } from 'react-native-reanimated'

/**
 * Animates a value to 1 within `ms`, for progress bars that show time. Ignores the phone's setting
 * for reduced motion, with which a bar would be full at once.
 */
export const animateProgress = (ms: number): number =>
  withTiming(1, { duration: ms, easing: Easing.linear, reduceMotion: ReduceMotion.Never })
