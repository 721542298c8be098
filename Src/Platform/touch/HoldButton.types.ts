import type { ReactNode, Ref } from 'react'
import type { StyleProp, View, ViewStyle } from 'react-native'

/** The position of a finger on the page, like `pageX` and `pageY` of a touch. */
export interface Finger {
  x: number
  y: number
}

/**
 * A button that can be pressed or held. Once it is held, moving the finger scrolls nothing, and
 * lifting it does not call `onPress`.
 */
export interface HoldButtonProps {
  ref?: Ref<View>
  isOn: boolean
  onPress(): void
  holdMs: number
  /** Tells screen readers what holding the button does. */
  holdLabel: string
  /**
   * `hasFinger`: `false` when held by the arrow-up key or a screen reader. `onSlide` and `onLift`
   * are not called then.
   */
  onHold(hasFinger: boolean): void
  onSlide(finger: Finger): void
  /** `isCompleted`: `true` if the person lifted the finger, `false` if the touch was cancelled. */
  onLift(isCompleted: boolean): void
  style?: StyleProp<ViewStyle>
  children: ReactNode
}
