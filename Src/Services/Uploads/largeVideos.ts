const MIB = 1024 * 1024

export const LARGE_VIDEO = 40 * MIB

/** Phones take too long to make them smaller. */
export const shouldSkipClientVideoCompression = (fileSizeBytes = 0): boolean =>
  fileSizeBytes >= LARGE_VIDEO

/** Phones end the app when they play such a file. */
export const shouldAvoidUnsafeLocalVideoPreview = (fileSizeBytes = 0): boolean =>
  fileSizeBytes >= 768 * MIB
