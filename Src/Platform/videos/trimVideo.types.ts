export interface TrimOptions {
  title: string
  minSec: number
  maxSec: number
  /** The word on the button that ends it. */
  done?: string
}

export interface TrimmedVideoFile {
  address: string
  durationSec: number
}

/** The person chooses a part. `null`: closed without one. */
export type TrimVideo = (address: string, options: TrimOptions) => Promise<TrimmedVideoFile | null>
