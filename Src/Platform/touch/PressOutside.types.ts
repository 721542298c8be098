import type { ReactNode } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'

/** The press still reaches what was pressed. */
export interface PressOutsideProps {
  onPressOutside(): void
  style?: StyleProp<ViewStyle>
  children: ReactNode
}
