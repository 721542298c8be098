export interface Back {
  /** The newest handler is asked first; `true`: handled. */
  onBack(handler: () => boolean): () => void
  /** What a system window calls on a press, because it takes the button from the app. */
  backInWindow(): void
}
