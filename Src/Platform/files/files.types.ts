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
  /** What pictures, videos and sounds take as their source. */
  displayUri(address: string): string
  appendFile(form: FormData, field: string, file: FilePart): void
  /** `null`: not there. */
  fileInfo(address: string): Promise<MediaInfo | null>
  /** Into the caches, where it stays readable. */
  localCopy(address: string, name?: string): Promise<string>
  /** Outside the caches: it outlives a restart and stays until it is deleted. */
  lastingCopy(address: string, name?: string): Promise<string>
  isLasting(address: string): boolean
  /**
   * The same for a file of the app's own that nobody else needs: no second one is left, and the former
   * address leads nowhere.
   */
  makeLasting(address: string, name?: string): Promise<string>
  /** Deletes all lasting copies but these, and those of the last minute, which no form may name yet. */
  clearLastingCopies(except: readonly string[]): Promise<void>
  downloadFile(address: string, name: string, signal?: AbortSignal): Promise<string>
  /** One of the app's own copies; it may be gone already. */
  deleteFile(address: string): Promise<void>
  clearOldCopies(olderThanMs: number): Promise<void>
}
