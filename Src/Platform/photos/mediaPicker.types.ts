export interface PickedMedia {
  address: string
  kind: 'photo' | 'video'
  mimeType: string
  name: string
  size: number
  /** 0 where the file itself must tell. */
  width: number
  height: number
  durationSec?: number
  /** A picture of a video. */
  still?: string
}

export interface PickOptions {
  kinds: 'photos' | 'videos' | 'both'
  /** How many may be chosen; 1 when absent. */
  max?: number
  /** Some of what was chosen could not be read, and is left out. */
  onSkipped?(): void
  /** More than `max` were chosen, as browsers and some galleries allow: only the first ones are taken. */
  onTooMany?(): void
}

/** `null`: closed without a choice. */
export interface MediaPicker {
  pickMedia(options: PickOptions): Promise<PickedMedia[] | null>
  takePhoto(): Promise<PickedMedia | null>
  /**
   * Once: what was chosen or taken, at `since` or later, while the system had ended the app behind that
   * screen.
   */
  pickedMeanwhile(since?: number): Promise<PickedMedia[]>
}
