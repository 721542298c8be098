import { API_ENDPOINTS, isRefusal } from '@/Core/Network'
import { personId } from '@/Core/person'
import { currentToken } from '@/Core/Session/token'
import { Store } from '@/Core/Store/store'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { server } from '@/Services/server'
import { fetchUserPosts } from './fetchPosts'
import { mapBackendPosts } from './mapPost'
import { formOf } from './postForm'

interface Share {
  postId: string
  caption: string
  /** The caption, else the post's text. */
  signalText: string
}

/** The phone's clock and the server's may differ by so much. */
const CLOCKS_MS = 10 * 60_000

/** Whether the viewer's latest posts hold this share. */
async function isShared({ postId, caption }: Share, sentAt: number): Promise<boolean> {
  const person = personId(Store.getState().user.user) ?? ''
  const { responseObject: latest } = await fetchUserPosts(person, { limit: 10 }, currentToken())
  return mapBackendPosts(latest).some(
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
  try {
    await server.form(API_ENDPOINTS.posts.base, currentToken(), form)
  } catch (error) {
    if (isRefusal(error) || !(await isShared(share, sentAt).catch(() => false))) throw error
  }
  recordActivityEvent({ postId, activityType: 'SHARE', signalText })
}
