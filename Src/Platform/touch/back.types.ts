export interface BackOptions {
  /** The handler closes something above all screens, such as a sheet or a menu. */
  isOverlay?: boolean
}

export interface Back {
  /** Adds a back button handler. The newest runs first; if it returns `true`, the others do not. */
  onBack(handler: () => boolean, options?: BackOptions): () => void
  /** Closes sheets, menus and windows before another screen opens, as they would cover it. */
  closeOverlays(): void
  /** For `onRequestClose` of a `Modal`, which gets the back button instead of the app. */
  handleModalBack(): void
}
