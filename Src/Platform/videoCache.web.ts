import type { SetVideoCache } from './videoCache.types'

/** The browser keeps its own cache. */
export const setVideoCache: SetVideoCache = async () => {}
