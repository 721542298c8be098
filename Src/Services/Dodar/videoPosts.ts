import { isRecord } from '@/Core/records'
import { getFeedItemStableKey, mapBackendPostToFeedItem } from '@/Services/Posts/mapPost'
import type { FeedItem } from '@/Services/Posts/records'

/** A post that is a short video. */
export type FeelEntry = FeedItem & Required<Pick<FeedItem, 'feelsData'>>

const isVideoPost = (post: FeedItem | null): post is FeelEntry =>
  Boolean(post?.feelsData?.videoUrl && getFeedItemStableKey(post) && isRecord(post.userDetails))

/** What a card needs and a shared post or an old store may not have. */
const UNKNOWN = {
  postDate: '',
  postTemplateType: 'feels',
  postDetails: '',
  likeCount: '0',
  commentCount: '0',
  shareCount: '0',
  voteCount: '0',
  viewCount: '0',
  is_liked: false,
  is_following: false,
} as const

const toPost = (entry: Record<string, unknown>): FeedItem | null =>
  isRecord(entry.feelsData)
    ? ({ ...UNKNOWN, ...entry } as unknown as FeedItem)
    : mapBackendPostToFeedItem(entry)

/** The short videos in a list of posts: the server's, or records that the app kept or passed on. */
export const normalizeFeelsCacheEntries = (list: unknown): FeelEntry[] =>
  (Array.isArray(list) ? list : []).filter(isRecord).map(toPost).filter(isVideoPost)
