import type { ReactNode } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'

/** A placeholder that slowly fades in and out while content is loading. */
export interface PulseProps {
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}
