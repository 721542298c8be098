import type { Id } from '@/Core/types'
import type { FeedItem, SharedPostSummary } from '@/Services/Posts/reading/records'
import { createRouteCache } from '@/Services/routeCache'

/** Videos to open in the pager, by `createVideoKey`. Those from shared posts may lack fields. */
export const videoRouteCache = createRouteCache<
  FeedItem | (SharedPostSummary & Partial<FeedItem>)
>()

/** Returns a new key each time, so that the pager notices when the same video is opened again. */
export const createVideoKey = (postId: Id): string => [postId, Date.now()].join(':')
