const MIB = 1024 * 1024

export const LARGE_VIDEO_SIZE = 40 * MIB

/** Whether a phone would take too long to compress a video of this size. */
export const shouldSkipClientVideoCompression = (fileSizeBytes = 0): boolean =>
  fileSizeBytes >= LARGE_VIDEO_SIZE

/** Whether a video is so large that playing the file may crash the app. */
export const shouldAvoidUnsafeLocalVideoPreview = (fileSizeBytes = 0): boolean =>
  fileSizeBytes >= 768 * MIB
