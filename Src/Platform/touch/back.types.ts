export interface BackPlace {
  /** The handler closes something that lies over all screens. */
  isOnTop?: boolean
}

export interface Back {
  /** The newest handler is asked first; `true`: handled. */
  onBack(handler: () => boolean, place?: BackPlace): () => void
  /** For whoever is led to another screen: closes sheets, menus and windows, which would stay over it. */
  closeWhatLiesOnTop(): void
  /** What a system window calls on a press, because it takes the button from the app. */
  backInWindow(): void
}
