import { AccessibilityInfo } from 'react-native'
import type { FocusDialog, MoveFocus } from './focus.types'

export const moveFocus: MoveFocus = (view) => {
  if (view) AccessibilityInfo.sendAccessibilityEvent(view, 'focus')
}

/** Restores nothing: Android's screen reader itself goes back when the dialog closes. */
export const focusDialog: FocusDialog = (dialog) => {
  moveFocus(dialog)
  return () => {}
}
