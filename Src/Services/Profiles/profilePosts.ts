import { lowerCaseText } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import {
  type AuthorPostsQuery,
  fetchPagePosts,
  fetchUserPosts,
} from '@/Services/Posts/lists/fetchPosts'
import { withoutHidden } from '@/Services/Posts/lists/hiddenPosts'
import { reapplyRecentChanges } from '@/Services/Posts/lists/postLists'
import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { isRemoved } from '@/Services/Posts/reading/removedPosts'

export interface Author {
  isPage: boolean
  key: Id
}

/**
 * Loads some posts of a person or page. `receivedCount`: how many the server sent, including
 * hidden ones. `prepare` changes each raw post before it is parsed.
 */
export async function loadAuthorPosts(
  { isPage, key }: Author,
  query: AuthorPostsQuery,
  prepare = (post: unknown) => post,
): Promise<{ posts: FeedItem[]; receivedCount: number }> {
  const requestedAt = Date.now()
  const response = await (isPage ? fetchPagePosts : fetchUserPosts)(key, query)
  const posts = reapplyRecentChanges(
    withoutHidden(mapBackendPosts(response.map(prepare))),
    requestedAt,
  )
  return { posts, receivedCount: response.length }
}

export const PROFILE_TABS = ['all', 'feels', 'food', 'essentials', 'blood'] as const
export type PostTab = (typeof PROFILE_TABS)[number]

const isVideo = ({ postTemplateType, feelsData, media }: FeedItem) =>
  postTemplateType === 'feels' ||
  Boolean(feelsData?.videoUrl) ||
  Boolean(media?.some(({ media_type }) => lowerCaseText(media_type) === 'video'))

export const matchesPostFilter = (post: FeedItem, tab: PostTab): boolean =>
  tab === 'all' || (tab === 'feels' ? isVideo(post) : lowerCaseText(post.postCategory) === tab)

/** A number to sort posts by: newer posts have higher ids. */
function sortRank({ id, post_id }: FeedItem): number {
  const digits = String(post_id ?? id ?? '')
    .replace(/\D/g, '')
    .slice(0, 16)
  const isRank = (value: number) => Number.isFinite(value) && value > 0
  return [Number(id), Number(digits)].find(isRank) ?? 0
}

export const sortPinnedFirst = (posts: FeedItem[]): FeedItem[] =>
  [...posts].sort((a, b) => Number(b.is_pinned ?? false) - Number(a.is_pinned ?? false))

export const sortProfilePosts = (posts: FeedItem[]): FeedItem[] =>
  sortPinnedFirst([...posts].sort((a, b) => sortRank(b) - sortRank(a)))

/**
 * URLs of photos (except Flicks) and video previews, without duplicates and without 18+ or removed
 * posts.
 */
export const extractPhotoUrlsFromPosts = (posts: readonly FeedItem[]): string[] => [
  ...new Set(
    posts
      .filter((post) => !post.is_18_plus && !isRemoved(post))
      .flatMap(({ images, feelsData }) => [...(images ?? []), feelsData?.videoThumbnail])
      .filter((url): url is string => typeof url === 'string' && !!url.trim()),
  ),
]
