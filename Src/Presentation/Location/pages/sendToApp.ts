import type { MapPageMessage } from './mapPage.types'

interface Bridge {
  postMessage(text: string): void
}

/** Sends a message to the app. A no-op if the page is opened without the app. */
export function sendToApp(message: MapPageMessage): void {
  const { ReactNativeWebView: app } = window as { ReactNativeWebView?: Bridge }
  app?.postMessage(JSON.stringify(message))
}
