import { onSignOut } from '@/Core/Session/sessionTasks'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { mayBeStale } from '@/Services/mayBeStale'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { fetchUnlessWhole } from './fetchPosts'
import { openPostList } from './postLists'

/**
 * Posts that the person has just published, as they are by now. An open feed takes them in at once, and a
 * page of posts gets them too where the server may not have known of them.
 */
let recent: FeedItem[] = []
/** By their keys. */
const publishedAt = new Map<string, number>()
const listeners = createListeners<FeedItem>()
const MOST = 10

openPostList({
  change(change) {
    recent = change(recent)
  },
  before: new Map(),
})

/** `answered`: as the server has answered to it. */
export async function addRecentPost(answered: FeedItem, isShare = false): Promise<void> {
  const post = await fetchUnlessWhole(answered, getFeedItemStableKey(answered), isShare)
  if (!post) return
  publishedAt.set(getFeedItemStableKey(post), Date.now())
  recent = [post, ...recent].slice(0, MOST)
  listeners.notify(post)
}

export const onRecentPost = listeners.add

/** Whether the server may not know of it yet. */
const isNew = (post: FeedItem) => mayBeStale(publishedAt.get(getFeedItemStableKey(post)) ?? 0)

/** One that the server may call gone because it does not know of it yet. */
export const recentPost = (postId: Id): FeedItem | undefined =>
  recent.find((post) => [post.id, post.post_id].map(String).includes(String(postId)) && isNew(post))

export function withPost(posts: FeedItem[], post: FeedItem): FeedItem[] {
  const key = getFeedItemStableKey(post)
  return posts.some((other) => getFeedItemStableKey(other) === key) ? posts : [post, ...posts]
}

export const withRecentPosts = (
  posts: FeedItem[],
  isMeant: (post: FeedItem) => boolean = () => true,
): FeedItem[] =>
  recent
    .filter((post) => isNew(post) && isMeant(post))
    .reduceRight((all, post) => withPost(all, post), posts)

onSignOut('clear', () => {
  recent = []
  publishedAt.clear()
})
