import { StyleSheet, View, type ViewStyle } from 'react-native'
import type { PulseProps } from './Pulse.types'

export function Pulse({ style, children }: PulseProps) {
  return (
    <View aria-hidden style={[styles.fading, style]}>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  // A CSS animation, which is missing in React Native's types.
  fading: {
    animationKeyframes: { from: { opacity: 0.3 }, to: { opacity: 0.6 } },
    animationDuration: '600ms',
    animationDirection: 'alternate',
    animationIterationCount: 'infinite',
    animationTimingFunction: 'ease-in-out',
  } as ViewStyle,
})
