import { createKnown } from '@/Services/known'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** By their keys. */
export const knownPosts = createKnown<FeedItem>()
