import type { PickedMedia } from '../photos/mediaPicker.types'

/** The newest first, each with a still. Asks for nothing: without the permission there are none. */
export type RecentVideos = (count: number) => Promise<PickedMedia[]>
