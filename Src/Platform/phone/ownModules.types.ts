export interface UploadProgress {
  uploadId: string
  uploadedBytes?: number
  fileSize?: number
  /** From 0 to 100. */
  progress?: number
}

/** Uploads a file in native code. Methods that a build does not have are `undefined`. */
export interface ResumableUploader {
  uploadFileToSession?(request: {
    uploadId: string
    sessionId: string
    filePath: string
    baseUrl: string
    authToken: string
    extraHeaders: Record<string, string>
    chunkSize: number
    uploadedBytes: number
    fileSize: number
  }): Promise<{ uploadedBytes?: number; fileSize?: number }>
  getFileSize?(url: string): Promise<unknown>
  getMediaSourceInfo?(url: string): Promise<unknown>
  onProgress(listener: (progress: UploadProgress) => void): () => void
}

export interface SpeedProcessor {
  process?(url: string, speed: number): Promise<unknown>
  processVideoSpeed?(url: string, speed: number): Promise<unknown>
}

/** A video effect. Tints are colours; opacities and amounts go from 0 to 1. */
export interface FeelsVideoExportSettings {
  filterTint: string
  filterOpacity: number
  accentTint: string
  accentOpacity: number
  smoothAmount: number
  toneAmount: number
  warmthAmount: number
  brightenAmount: number
  definitionAmount: number
  contourAmount: number
  faceFilterOverlay: unknown
}

export interface EffectComposer {
  composeVideo?(url: string, effect: FeelsVideoExportSettings): Promise<unknown>
}

/** Each function looks up one of the app's native modules. `null`: this build does not have it. */
export interface OwnModules {
  resumableUploader(): ResumableUploader | null
  speedProcessor(): SpeedProcessor | null
  effectComposer(): EffectComposer | null
}
