export interface FilePart {
  uri: string
  type: string
  name: string
}

export interface MediaInfo {
  size: number
  name?: string
  mimeType?: string
  modifiedAt?: number
}

export interface Files {
  /** The URL to use as the source of a picture, video or sound. */
  loadableUrl(url: string): string
  appendFile(form: FormData, field: string, file: FilePart): void
  /** `null`: the file does not exist or cannot be read. */
  fileInfo(url: string): Promise<MediaInfo | null>
  /** Copies a file into the cache, so that the app can still read it later. */
  copyToCache(url: string, name?: string): Promise<string>
  /** Makes a copy outside the cache: it survives a restart and stays until it is deleted. */
  makeLastingCopy(url: string, name?: string): Promise<string>
  isLasting(url: string): boolean
  /**
   * Like `makeLastingCopy`, but moves a file that is in the app's cache: its old URL becomes
   * invalid. Only for files that nothing else uses.
   */
  makeLasting(url: string, name?: string): Promise<string>
  /**
   * Deletes all lasting copies except these and those of the last minute, which may belong to a
   * form that is not saved yet.
   */
  clearLastingCopies(except: readonly string[]): Promise<void>
  downloadFile(url: string, name: string, signal?: AbortSignal): Promise<string>
  /** Deletes a lasting copy or a file in the app's cache, if it still exists. Ignores others. */
  deleteFile(url: string): Promise<void>
  clearOldCopies(olderThanMs: number): Promise<void>
}
