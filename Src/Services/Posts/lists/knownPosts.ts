import { createRouteCache } from '@/Services/known'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** Posts by key. A screen stores one here and passes only its key to the next screen. */
export const postRouteCache = createRouteCache<FeedItem>()
