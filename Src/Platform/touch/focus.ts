import { AccessibilityInfo } from 'react-native'
import type { MoveFocus } from './focus.types'

export const moveFocus: MoveFocus = (view) => {
  if (view) AccessibilityInfo.sendAccessibilityEvent(view, 'focus')
}
