import type { ComponentType } from 'react'
import type { ScrollViewProps, TextInput, ViewProps } from 'react-native'

interface FormScrollProps extends ScrollViewProps {
  spaceAboveKeyboard?: number
  /** Enables "pull to refresh". */
  onRefresh?(): void
  refreshing?: boolean
}

export interface Keyboard {
  /**
   * A form that scrolls. On phones it keeps the focused field at least 24 points, plus
   * `spaceAboveKeyboard`, above the keyboard. A tap on a button presses it at once, even while the
   * keyboard is open.
   */
  FormScroll: ComponentType<FormScrollProps>
  /**
   * Keeps its content above the keyboard: an input bar with its list, or a centred card. The
   * content has to leave space for Android's navigation bar itself.
   */
  KeyboardLift: ComponentType<ViewProps>
  hideKeyboard(): void
  /** Hides the keyboard, then calls `action`. The returned function cancels the call. */
  hideKeyboardThen(action: () => void): () => void
  /** Focuses a field and opens the keyboard, even if the person has hidden it in that field. */
  focusField(field: TextInput | null): void
  /** Call this some time before a screen with fields opens: the screen then opens without delay. */
  prepareKeyboard(): void
}
