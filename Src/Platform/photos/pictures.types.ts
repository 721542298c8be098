export interface Pictures {
  /** Ends when each is there or has failed. */
  preloadPictures(addresses: string[]): Promise<void>
  /** As it is shown, turned upright. `null`: it cannot be read. */
  pictureSize(address: string): Promise<{ width: number; height: number } | null>
  /** For places that need an address. */
  packagedPicture(asset: number): string
}
