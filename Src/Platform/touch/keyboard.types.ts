import type { ComponentType } from 'react'
import type { ScrollViewProps, ViewProps } from 'react-native'

interface FormScrollProps extends ScrollViewProps {
  below?: number
  /** Lets the person pull it down, as a list. */
  onRefresh?(): void
  refreshing?: boolean
}

export interface Keyboard {
  /**
   * The focused field stays 24 points above the keyboard, with as much `below` it as is given; a tap
   * on a button reaches it.
   */
  FormScroll: ComponentType<FormScrollProps>
  /** Wrap what shall stay above the keyboard: an input bar with its list, or a centred card. */
  KeyboardLift: ComponentType<ViewProps>
  hideKeyboard(): void
  /** Ahead of a screen with fields, which then opens at once. */
  prepareKeyboard(): void
}
