import type { ReactNode, Ref } from 'react'
import type { StyleProp, View, ViewStyle } from 'react-native'

/** On the page, like `pageX` and `pageY` of a touch. */
export interface Finger {
  x: number
  y: number
}

/**
 * A button that can also be held. From the hold on the finger belongs to the button: nothing
 * scrolls, and no press follows.
 */
export interface HoldButtonProps {
  ref?: Ref<View>
  isOn: boolean
  onPress(): void
  holdMs: number
  /** What a hold does, for those who hear the screen. */
  holdLabel: string
  /** Without a finger: by a key (arrow up) or a screen reader. Then no `onSlide` and `onLift` follow. */
  onHold(hasFinger: boolean): void
  onSlide(finger: Finger): void
  /** `false`: the system took the finger away. */
  onLift(isWanted: boolean): void
  style?: StyleProp<ViewStyle>
  children: ReactNode
}
