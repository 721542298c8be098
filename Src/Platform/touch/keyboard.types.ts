import type { ComponentType } from 'react'
import type { ScrollViewProps, TextInput, ViewProps } from 'react-native'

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
  /**
   * Wrap what shall stay above the keyboard: an input bar with its list, or a centred card. The end of
   * it keeps clear of the system's bar by itself.
   */
  KeyboardLift: ComponentType<ViewProps>
  hideKeyboard(): void
  /** Hides it and acts once it has gone, if it was there; the function given back calls that off. */
  afterKeyboard(act: () => void): () => void
  /** Brings the keyboard for this field, also after it was put away there. */
  typeInto(field: TextInput | null): void
  /** Ahead of a screen with fields, which then opens at once. */
  prepareKeyboard(): void
}
