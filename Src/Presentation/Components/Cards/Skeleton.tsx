import { createContext, use } from 'react'
import { type DimensionValue, type StyleProp, View, type ViewStyle } from 'react-native'
import { Pulse } from '@/Platform/look/Pulse'
import type { PulseProps } from '@/Platform/look/Pulse.types'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface SkeletonProps {
  width: DimensionValue
  height: DimensionValue
  borderRadius?: number
  style?: StyleProp<ViewStyle>
}

const InGroup = createContext(false)

/** Animates all skeletons inside it together, so that each needs no animation of its own. */
export function SkeletonGroup({ style, children }: PulseProps) {
  return (
    <Pulse style={style}>
      <InGroup value>{children}</InGroup>
    </Pulse>
  )
}

/** The pulsing block that placeholders are built from while their content loads. */
export function Skeleton({ width, height, borderRadius = 4, style }: SkeletonProps) {
  const palette = useDravikTheme()
  const backgroundColor = palette.dark ? '#444852' : '#E1E9EE'
  const Block = use(InGroup) ? View : Pulse
  return <Block style={[{ width, height, borderRadius, backgroundColor }, style]} />
}
