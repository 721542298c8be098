export interface Links {
  /** The link whose press opened the app's window, once that is in front. */
  launchLink(): Promise<string | null>
  onLink(listener: (address: string) => void): () => void
  /** Web addresses, letters and telephone numbers. `false`: nothing can open it. */
  openOutside(address: string): Promise<boolean>
  openAppSettings(): Promise<void>
}
