/**
 * Loads the beginning of a video that is likely to be next, so that a `cached` one starts at once.
 * The answer ends it. Silent.
 */
export type WarmVideo = (source: string) => () => void
