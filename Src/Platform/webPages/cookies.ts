import { NativeModules } from 'react-native'

/** Deletes all cookies: web pages in the app and the app's own requests share them. */
export function clearCookies(): void {
  NativeModules.Networking.clearCookies(() => {})
}
