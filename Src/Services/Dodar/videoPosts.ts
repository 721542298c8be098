import { isRecord } from '@/Core/records'
import { getFeedItemStableKey, mapBackendPostToFeedItem } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { usablePost } from '@/Services/Posts/reading/usablePost'

/** A post that is a short video. */
export type FeelEntry = FeedItem & Required<Pick<FeedItem, 'feelsData'>>

const isFeelEntry = (post: FeedItem | null): post is FeelEntry =>
  Boolean(post?.feelsData?.videoUrl && getFeedItemStableKey(post))

const toPost = (entry: Record<string, unknown>): FeedItem | null =>
  isRecord(entry.feelsData)
    ? usablePost({ postTemplateType: 'feels', ...entry })
    : mapBackendPostToFeedItem(entry)

/** The short videos in a list of posts: the server's, or records that the app kept or passed on. */
export const normalizeFeelsCacheEntries = (list: unknown): FeelEntry[] =>
  (Array.isArray(list) ? list : []).filter(isRecord).map(toPost).filter(isFeelEntry)
