/** Loads the start of a video that is likely to be next. The answer ends it; silent. */
export type WarmVideo = (source: string) => () => void
