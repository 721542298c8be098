export interface PickedMedia {
  address: string
  kind: 'photo' | 'video'
  mimeType: string
  name: string
  size: number
  /** 0 if unknown: then read it from the file. */
  width: number
  height: number
  durationSec?: number
  /** URL for `Picture` to preview a video. It may be the video itself. */
  still?: string
}

export interface PickOptions {
  kinds: 'photos' | 'videos' | 'both'
  /** How many files may be chosen. Default: 1. */
  max?: number
  /** Some of the chosen files could not be read and are left out. */
  onSkipped?(): void
  /** More than `max` were chosen, which browsers and some galleries allow. The rest is ignored. */
  onTooMany?(): void
}

/** `null`: nothing was chosen. */
export interface MediaPicker {
  pickMedia(options: PickOptions): Promise<PickedMedia[] | null>
  takePhoto(): Promise<PickedMedia | null>
  /**
   * Recovers photos taken with the phone's camera if Android ended the app while the camera was
   * open. `since`: skips older files. Returns each file once.
   */
  recoverPickedMedia(since?: number): Promise<PickedMedia[]>
}
