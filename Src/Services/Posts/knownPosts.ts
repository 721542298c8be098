import { createKnown } from '@/Services/known'
import type { FeedItem } from './records'

/** By their keys. */
export const knownPosts = createKnown<FeedItem>()
