interface PhotoLimits {
  maxWidth: number
  maxHeight?: number
  /** From 0 to 1. */
  quality: number
}

/** A JPEG without place data, never larger than the photo was. */
export type ResizePhoto = (address: string, to: PhotoLimits) => Promise<string>
