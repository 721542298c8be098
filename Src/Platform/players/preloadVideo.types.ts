/**
 * Preloads the beginning of a video that will probably be next, so that a `Video` with `cached`
 * starts sooner. Returns a function that stops the loading. Never throws.
 */
export type PreloadVideo = (source: string) => () => void
