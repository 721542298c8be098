import type { Ref } from 'react'

export interface WebPageHandle {
  /** Calls a global function of the page, if it exists. */
  call(name: string, ...args: (string | number)[]): void
}

/** Shows a page given as HTML. Its `ReactNativeWebView.postMessage(text)` calls `onMessage`. */
export interface WebPageProps {
  /** New HTML reloads the page. To update the page without a reload, use `call`. */
  html: string
  onMessage(text: string): void
  onLoadEnd?(): void
  /** Without it the page fills the available space. */
  height?: number
  testID?: string
  ref?: Ref<WebPageHandle>
}
