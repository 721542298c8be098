interface CompressOptions {
  /** Bits per second. */
  bitRate: number
  /** From 0 to 1. */
  onProgress?: (share: number) => void
  signal?: AbortSignal
}

/** A new file, its longer side at most 1280. Throws: send the original then. */
export type CompressVideo = (address: string, options: CompressOptions) => Promise<string>
