import type { ReactNode } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'

export interface GradientViewProps {
  /** The colours, from top to bottom by default. */
  colors: readonly [string, string, ...string[]]
  /** `true`: the colours go from left to right. */
  horizontal?: boolean
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}
