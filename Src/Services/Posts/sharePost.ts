import { API_ENDPOINTS, isRefusal } from '@/Core/Network'
import { personId } from '@/Core/person'
import { currentToken } from '@/Core/Session/token'
import { Store } from '@/Core/Store/store'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { server } from '@/Services/server'
import { fetchUserPosts } from './fetchPosts'
import { mapBackendPosts, mapBackendPostToFeedItem } from './mapPost'
import { formOf } from './postForm'
import { addRecentPost } from './recentPosts'

interface Share {
  postId: string
  caption: string
  /** The caption, else the post's text. */
  signalText: string
}

/** The phone's clock and the server's may differ by so much. */
const CLOCKS_MS = 10 * 60_000

/** This share among the viewer's latest posts. */
async function findShared({ postId, caption }: Share, sentAt: number) {
  const person = personId(Store.getState().user.user) ?? ''
  const { responseObject: latest } = await fetchUserPosts(person, { limit: 10 }, currentToken())
  return mapBackendPosts(latest).find(
    ({ originalPost, postDetails, createdAt = '' }) =>
      String(originalPost?.id) === postId &&
      postDetails === caption &&
      Date.parse(createdAt) > sentAt - CLOCKS_MS,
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
  const sentAt = Date.now()
  const send = async () => {
    const reply = await server.form(API_ENDPOINTS.posts.base, currentToken(), form)
    return reply.responseObject ? mapBackendPostToFeedItem(reply.responseObject) : null
  }
  const shared = await send().catch(async (error) => {
    const found = isRefusal(error) ? undefined : await findShared(share, sentAt).catch(() => null)
    if (!found) throw error
    return found
  })
  if (shared) addRecentPost(shared)
  recordActivityEvent({ postId, activityType: 'SHARE', signalText })
}
