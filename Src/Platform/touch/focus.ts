import { AccessibilityInfo } from 'react-native'
import type { LendFocus, MoveFocus } from './focus.types'

export const moveFocus: MoveFocus = (view) => {
  if (view) AccessibilityInfo.sendAccessibilityEvent(view, 'focus')
}

/** The screen reader finds its way back by itself once the dialog has gone. */
export const lendFocus: LendFocus = (dialog) => {
  moveFocus(dialog)
  return () => {}
}
