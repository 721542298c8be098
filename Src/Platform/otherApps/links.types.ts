export interface Links {
  /** The link that opened the app's window. Without an open window the call waits for one. */
  launchLink(): Promise<string | null>
  onLink(listener: (url: string) => void): () => void
  /** Opens a web, mail or telephone link. `false`: it is not allowed, or no app can open it. */
  openExternalLink(url: string): Promise<boolean>
  openAppSettings(): Promise<void>
}
