import type { ComponentType } from 'react'
import type { ScrollViewProps, ViewProps } from 'react-native'

export interface Keyboard {
  /**
   * The focused field stays 24 points above the keyboard, with as much `below` it as is given; a tap
   * on a button reaches it.
   */
  FormScroll: ComponentType<ScrollViewProps & { below?: number }>
  /** Wrap what shall stay above the keyboard: an input bar with its list, or a centred card. */
  KeyboardLift: ComponentType<ViewProps>
  hideKeyboard(): void
  /** Ahead of a screen with fields, which then opens at once. */
  prepareKeyboard(): void
}
