import type { StyleProp, ViewStyle } from 'react-native'

export interface SliderProps {
  value: number
  /** `min` and `max` may change while the slider is shown. */
  min: number
  max: number
  /** 1 when absent. */
  step?: number
  /** Called again and again while the slider moves. */
  onChange(value: number): void
  /** Called when the slider is released, or after each key press that moves it. */
  onDone?(value: number): void
  disabled?: boolean
  /** The name for screen readers. */
  label: string
  style?: StyleProp<ViewStyle>
  testID?: string
}
