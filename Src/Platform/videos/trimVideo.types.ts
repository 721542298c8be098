export interface TrimOptions {
  title: string
  minSec: number
  maxSec: number
  /** Label of the button that confirms. */
  done?: string
}

export interface TrimmedVideoFile {
  address: string
  durationSec: number
}

/** Lets the user choose a part of a video. `null`: closed without a choice. */
export type TrimVideo = (url: string, options: TrimOptions) => Promise<TrimmedVideoFile | null>
