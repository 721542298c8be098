import { onSignOut } from '@/Core/Session/sessionTasks'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { serverMayLagBehind } from '@/Services/serverMayLagBehind'
import { fetchIfIncomplete } from './fetchPosts'
import { openPostList } from './postLists'

/**
 * Posts that the person has just published, with all changes since. They are added to an open feed
 * at once, and to newly loaded lists as long as the server may leave them out.
 */
let recent: FeedItem[] = []
/** When each post was published, by its key. */
const publishedAt = new Map<string, number>()
const listeners = createListeners<FeedItem>()
const MAX_RECENT = 10

openPostList({
  change(change) {
    recent = change(recent)
  },
  beforeRemoval: new Map(),
})

/** Adds a newly published post. If the server's response lacks parts of it, loads it first. */
export async function addRecentPost(response: FeedItem, isShare = false): Promise<void> {
  const post = await fetchIfIncomplete(response, getFeedItemStableKey(response), isShare)
  if (!post) return
  publishedAt.set(getFeedItemStableKey(post), Date.now())
  recent = [post, ...recent].slice(0, MAX_RECENT)
  listeners.notify(post)
}

export const onRecentPost = listeners.add

/** Whether the server's lists may still lack the post. */
const isNew = (post: FeedItem) =>
  serverMayLagBehind(publishedAt.get(getFeedItemStableKey(post)) ?? 0)

/** The post, if it was published so recently that the server may still answer 404 for it. */
export const findRecentPost = (postId: Id): FeedItem | undefined =>
  recent.find((post) => [post.id, post.post_id].map(String).includes(String(postId)) && isNew(post))

export function prependPost(posts: FeedItem[], post: FeedItem): FeedItem[] {
  const key = getFeedItemStableKey(post)
  return posts.some((other) => getFeedItemStableKey(other) === key) ? posts : [post, ...posts]
}

export const prependRecentPosts = (
  posts: FeedItem[],
  matches: (post: FeedItem) => boolean = () => true,
): FeedItem[] =>
  recent
    .filter((post) => isNew(post) && matches(post))
    .reduceRight((all, post) => prependPost(all, post), posts)

onSignOut('clear', () => {
  recent = []
  publishedAt.clear()
})
