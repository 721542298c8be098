import { onSignOut } from '@/Core/Session/sessionTasks'
import { createListeners } from '@/Platform/listeners'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { fetchUnlessWhole } from './fetchPosts'

/**
 * Posts that the person has just published. An open feed takes them in at once, and a page of posts
 * that was asked for before they existed gets them too.
 */
let recent: { post: FeedItem; at: number }[] = []
const listeners = createListeners<FeedItem>()
const MOST = 10

/** `answered`: as the server has answered to it. */
export async function addRecentPost(answered: FeedItem, isShare = false): Promise<void> {
  const post = await fetchUnlessWhole(answered, getFeedItemStableKey(answered), isShare)
  if (!post) return
  recent = [{ post, at: Date.now() }, ...recent].slice(0, MOST)
  listeners.tell(post)
}

export const onRecentPost = listeners.add

export function withPost(posts: FeedItem[], post: FeedItem): FeedItem[] {
  const key = getFeedItemStableKey(post)
  return posts.some((other) => getFeedItemStableKey(other) === key) ? posts : [post, ...posts]
}

/** `askedAt`: when the page was asked for. */
export const withRecentPosts = (
  posts: FeedItem[],
  askedAt: number,
  isMeant: (post: FeedItem) => boolean = () => true,
): FeedItem[] =>
  recent
    .filter(({ post, at }) => at >= askedAt && isMeant(post))
    .reduceRight((all, { post }) => withPost(all, post), posts)

onSignOut('clear', () => {
  recent = []
})
