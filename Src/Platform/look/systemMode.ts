import { Appearance } from 'react-native'

/** The colours of the system's own dialogs and pickers; "system" follows the phone. */
export function setSystemMode(mode: 'light' | 'dark' | 'system'): void {
  Appearance.setColorScheme(mode === 'system' ? 'unspecified' : mode)
}
