import { Easing, ReduceMotion, withTiming } from 'react-native-reanimated'

/**
 * Goes to 1 as the time passes. Also where the phone shows no animations: all of the time would seem to
 * be over.
 */
export const fillIn = (ms: number): number =>
  withTiming(1, { duration: ms, easing: Easing.linear, reduceMotion: ReduceMotion.Never })
