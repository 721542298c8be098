import type { DimensionValue, StyleProp, ViewStyle } from 'react-native'
import Animated, { type CSSAnimationProperties } from 'react-native-reanimated'
import { useDravikTheme } from '@/Presentation/Theme/theme'

// Declared, not driven: a screen full of placeholders costs the app's thread nothing.
const pulse: CSSAnimationProperties = {
  animationName: { from: { opacity: 0.3 }, to: { opacity: 0.6 } },
  animationDuration: 600,
  animationDirection: 'alternate',
  animationIterationCount: 'infinite',
  animationTimingFunction: 'ease-in-out',
}

export interface SkeletonProps {
  width: DimensionValue
  height: DimensionValue
  borderRadius?: number
  style?: StyleProp<ViewStyle>
}

/** The pulsing block that placeholders are built from while their content loads. */
export function Skeleton({ width, height, borderRadius = 4, style }: SkeletonProps) {
  const palette = useDravikTheme()
  const backgroundColor = palette.dark ? palette.base_300 : '#E1E9EE'
  return (
    <Animated.View
      aria-hidden
      style={[pulse, { width, height, borderRadius, backgroundColor }, style]}
    />
  )
}
