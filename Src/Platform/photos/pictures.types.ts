export interface Pictures {
  /** Loads pictures into the cache. Never rejects, but may resolve early if one fails. */
  preloadPictures(urls: string[]): Promise<void>
  /** The size as shown, after rotation. `null`: the picture cannot be read. */
  pictureSize(url: string): Promise<{ width: number; height: number } | null>
  /** The `uri` of a picture that is packaged with the app. */
  packagedPictureUrl(asset: number): string
}
