import type { StyleProp, ViewStyle } from 'react-native'

export interface SliderProps {
  value: number
  /** The bounds may move. */
  min: number
  max: number
  /** 1 when absent. */
  step?: number
  /** At each movement. */
  onChange(value: number): void
  /** The finger was lifted. */
  onDone?(value: number): void
  disabled?: boolean
  /** What a screen reader says. */
  label: string
  style?: StyleProp<ViewStyle>
  testID?: string
}
