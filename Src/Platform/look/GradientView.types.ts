import type { ReactNode } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'

export interface GradientViewProps {
  /** From the top down. */
  colors: readonly [string, string, ...string[]]
  /** From the left to the right instead. */
  across?: boolean
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}
