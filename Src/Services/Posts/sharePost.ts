import { API_ENDPOINTS } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { formOf } from '@/Services/formOf'
import { makeOnce } from '@/Services/makeOnce'
import { server } from '@/Services/server'
import { latestPosts, says } from './latestPosts'
import { getFeedItemStableKey, mapBackendPostToFeedItem } from './mapPost'
import { addRecentPost } from './recentPosts'
import type { BackendPost } from './records'

interface Share {
  postId: string
  caption: string
  /** The caption, else the post's text. */
  signalText: string
}

const sharer = () =>
  makeOnce<Share, BackendPost>({
    list: latestPosts,
    keyOf: getFeedItemStableKey,
    matches: (post, { postId, caption }) =>
      String(mapBackendPostToFeedItem(post)?.originalPost?.id) === postId && says(post, caption),
    async make({ postId, caption }) {
      const form = formOf({
        type: 'NORMAL',
        content: caption,
        visibility: 'PUBLIC',
        sharedPostId: postId,
      })
      const created = await server.form(API_ENDPOINTS.posts.base, form)
      return isRecord(created) ? created : undefined
    },
  })

// For all screens: a share whose answer got lost may be tried again from another place.
let shareOnce = sharer()
onSignOut('clear', () => {
  shareOnce = sharer()
})

/** Shares a post to the viewer's own feed. */
export async function sharePost(share: Share): Promise<void> {
  const created = await shareOnce(share)
  const shared = created && mapBackendPostToFeedItem(created)
  if (shared) addRecentPost(shared)
  const { postId, signalText } = share
  recordActivityEvent({ postId, activityType: 'SHARE', signalText })
}
