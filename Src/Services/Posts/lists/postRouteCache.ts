import type { FeedItem } from '@/Services/Posts/reading/records'
import { createRouteCache } from '@/Services/routeCache'

/** Posts by key. A screen stores one here and passes only its key to the next screen. */
export const postRouteCache = createRouteCache<FeedItem>()
