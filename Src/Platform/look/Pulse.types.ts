import type { ReactNode } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'

/** Slowly fades in and out, as long as it is there. */
export interface PulseProps {
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}
