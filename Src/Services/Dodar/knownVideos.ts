import type { Id } from '@/Core/types'
import { createKnown } from '@/Services/known'
import type { FeedItem, SharedPostSummary } from '@/Services/Posts/reading/records'

/** By the name of their opening. Of a video that another post shares only a part is known. */
export const knownVideos = createKnown<FeedItem | (SharedPostSummary & Partial<FeedItem>)>()

/** Another name each time, so that the pager also hears of the second opening of a video. */
export const nameOpening = (postId: Id): string => [postId, Date.now()].join(':')
