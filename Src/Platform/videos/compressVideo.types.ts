interface CompressOptions {
  /** Bits per second. */
  bitRate: number
  /** From 0 to 1. */
  onProgress?: (progress: number) => void
  signal?: AbortSignal
}

/** Makes a smaller copy, its longer side at most 1280 pixels. If it throws, use the original. */
export type CompressVideo = (url: string, options: CompressOptions) => Promise<string>
