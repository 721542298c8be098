import { API_ENDPOINTS, isRefusal } from '@/Core/Network'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { formOf } from '@/Services/formOf'
import { server } from '@/Services/server'
import { mapBackendPosts, mapBackendPostToFeedItem } from './mapPost'
import { publishedSince, type Since } from './publishedSince'
import { addRecentPost, recentPostKeys } from './recentPosts'
import type { FeedItem } from './records'

interface Share {
  postId: string
  caption: string
  /** The caption, else the post's text. */
  signalText: string
}

/** The last share of which nobody knows whether the server has made it. */
let unclear: { share: Share; since: Since } | undefined
onSignOut('clear', () => {
  unclear = undefined
})

const isSame = (one: Share, other: Share) =>
  one.postId === other.postId && one.caption === other.caption

/** This share among the viewer's latest posts. */
const findShared = async ({ postId, caption }: Share, since: Since) =>
  mapBackendPosts(await publishedSince(since)).find(
    ({ originalPost, postDetails }) =>
      String(originalPost?.id) === postId && postDetails === caption,
  )

async function send({ postId, caption }: Share): Promise<FeedItem | null> {
  const form = formOf({
    type: 'NORMAL',
    content: caption,
    visibility: 'PUBLIC',
    sharedPostId: postId,
  })
  return mapBackendPostToFeedItem(await server.form(API_ENDPOINTS.posts.base, form))
}

async function shareOnce(share: Share): Promise<FeedItem | null> {
  const before = unclear && isSame(unclear.share, share) ? unclear : undefined
  const since = before?.since ?? { sentAt: Date.now(), others: recentPostKeys() }
  const earlier = before && (await findShared(share, since))
  if (earlier) return earlier
  try {
    return await send(share)
  } catch (error) {
    if (isRefusal(error)) throw error
    unclear = { share, since }
    const found = await findShared(share, since).catch(() => undefined)
    if (!found) throw error
    return found
  }
}

/**
 * Shares a post to the viewer's own feed. When no answer comes, the server may have done it all the
 * same: the viewer's latest posts tell, now or when the person tries again.
 */
export async function sharePost(share: Share): Promise<void> {
  const shared = await shareOnce(share)
  unclear = undefined
  if (shared) addRecentPost(shared)
  const { postId, signalText } = share
  recordActivityEvent({ postId, activityType: 'SHARE', signalText })
}
