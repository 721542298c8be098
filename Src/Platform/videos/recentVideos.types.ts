import type { PickedMedia } from '../photos/mediaPicker.types'

/** The newest videos, each with a preview. Does not ask for the permission: empty without it. */
export type RecentVideos = (count: number) => Promise<PickedMedia[]>
