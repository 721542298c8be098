export interface Back {
  /** The newest handler is asked first; `true`: handled. */
  onBack(handler: () => boolean): () => void
  /** For windows of the system's own, which take the press from the app. */
  pressBack(): boolean
}
