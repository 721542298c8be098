interface PhotoLimits {
  maxWidth: number
  maxHeight?: number
  /** From 0 to 1. */
  quality: number
}

/** Saves a copy within the limits as a JPEG, without location data. Never enlarges a photo. */
export type ResizePhoto = (url: string, limits: PhotoLimits) => Promise<string>
