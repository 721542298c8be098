export interface BackPlace {
  /** The handler closes something above all screens, such as a sheet or a menu. */
  isOnTop?: boolean
}

export interface Back {
  /** Adds a back button handler. The newest runs first; if it returns `true`, the others do not. */
  onBack(handler: () => boolean, place?: BackPlace): () => void
  /** Closes sheets, menus and windows before another screen opens, as they would cover it. */
  closeWhatLiesOnTop(): void
  /** For `onRequestClose` of a `Modal`, which gets the back button instead of the app. */
  backInWindow(): void
}
