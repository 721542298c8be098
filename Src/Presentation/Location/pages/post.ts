import type { MapPageMessage } from './mapPage.types'

interface Bridge {
  postMessage(text: string): void
}

/** Tells the app. A page that is shown without the app works all the same. */
export function post(message: MapPageMessage): void {
  const { ReactNativeWebView: app } = window as { ReactNativeWebView?: Bridge }
  app?.postMessage(JSON.stringify(message))
}
