import type { Ref } from 'react'

export interface WebPageHandle {
  /** Calls a function of the page, if it is there. */
  call(name: string, ...args: (string | number)[]): void
}

/** A page given as text. It answers with `window.ReactNativeWebView.postMessage(text)`. */
export interface WebPageProps {
  /** Another text loads the page again: use `call` for what changes. */
  html: string
  onMessage(text: string): void
  onLoadEnd?(): void
  /** Fills its place when absent. */
  height?: number
  testID?: string
  ref?: Ref<WebPageHandle>
}
