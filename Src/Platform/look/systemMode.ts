import { Appearance } from 'react-native'

/** Sets Android's own dialogs and pickers to light or dark; "system" follows the phone. */
export function setColourScheme(mode: 'light' | 'dark' | 'system'): void {
  Appearance.setColorScheme(mode === 'system' ? 'unspecified' : mode)
}
