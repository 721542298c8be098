import { NativeModules } from 'react-native'

/** Of all web pages that the app has shown, and of its own calls: they share them. */
export function clearCookies(): void {
  NativeModules.Networking.clearCookies(() => {})
}
