import type { DimensionValue, StyleProp, ViewStyle } from 'react-native'
import { Pulse } from '@/Platform/frame/Pulse'
import { useDravikTheme } from '@/Presentation/Theme/theme'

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
  return <Pulse style={[{ width, height, borderRadius, backgroundColor }, style]} />
}
