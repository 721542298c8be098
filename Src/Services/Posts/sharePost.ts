import { API_ENDPOINTS, isRefusal } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { server } from '@/Services/server'
import { mapBackendPosts, mapBackendPostToFeedItem } from './mapPost'
import { formOf } from './postForm'
import { publishedSince } from './publishedSince'
import { addRecentPost, recentPostKeys } from './recentPosts'

interface Share {
  postId: string
  caption: string
  /** The caption, else the post's text. */
  signalText: string
}

/** This share among the viewer's latest posts. */
async function findShared({ postId, caption }: Share, since: { sentAt: number; others: string[] }) {
  return mapBackendPosts(await publishedSince(since)).find(
    ({ originalPost, postDetails }) =>
      String(originalPost?.id) === postId && postDetails === caption,
  )
}

/**
 * Shares a post to the viewer's own feed. When no answer comes, the server may have done it all the
 * same: the viewer's latest posts tell.
 */
export async function sharePost(share: Share): Promise<void> {
  const { postId, caption, signalText } = share
  const form = formOf({
    type: 'NORMAL',
    content: caption,
    visibility: 'PUBLIC',
    sharedPostId: postId,
  })
  const since = { sentAt: Date.now(), others: recentPostKeys() }
  const send = async () => {
    const reply = await server.form(API_ENDPOINTS.posts.base, currentToken(), form)
    return reply.responseObject ? mapBackendPostToFeedItem(reply.responseObject) : null
  }
  const shared = await send().catch(async (error) => {
    const found = isRefusal(error) ? undefined : await findShared(share, since).catch(() => null)
    if (!found) throw error
    return found
  })
  if (shared) addRecentPost(shared)
  recordActivityEvent({ postId, activityType: 'SHARE', signalText })
}
