import { API_ENDPOINTS } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { formOf } from '@/Services/formOf'
import { joinSame } from '@/Services/joinSame'
import { makeOnce } from '@/Services/makeOnce'
import { latestPosts, says } from '@/Services/Posts/lists/latestPosts'
import { addRecentPost } from '@/Services/Posts/lists/recentPosts'
import { getFeedItemStableKey, mapBackendPostToFeedItem } from '@/Services/Posts/reading/mapPost'
import type { BackendPost } from '@/Services/Posts/reading/records'
import { server } from '@/Services/server'
import type { Visibility } from './newPost'

interface Share {
  postId: string
  caption: string
  /** The caption, else the post's text. */
  signalText: string
  /** Everybody, unless it says otherwise. */
  visibility?: Visibility
}

/** For the page that the person acts as, or for themselves. */
const sharer = (pageId?: string) =>
  makeOnce<Share, BackendPost>({
    list: () => latestPosts(pageId),
    keyOf: getFeedItemStableKey,
    matches: (post, { postId, caption }) =>
      String(mapBackendPostToFeedItem(post)?.originalPost?.id) === postId && says(post, caption),
    async make({ postId, caption, visibility = 'PUBLIC' }) {
      const form = formOf({
        type: 'NORMAL',
        content: caption,
        visibility,
        sharedPostId: postId,
        pageId,
      })
      const created = await server.form(API_ENDPOINTS.posts.base, form)
      return isRecord(created) ? created : undefined
    },
  })

// For all screens: a share whose answer got lost may be tried again from another place.
const sharers = new Map<string, ReturnType<typeof sharer>>()
onSignOut('clear', () => sharers.clear())

/** Shares a post to the feed of the viewer, or of the page that they act as. */
export const sharePost = joinSame(async (share: Share, pageId?: string): Promise<void> => {
  // Another post does not wait for this one.
  const key = `${pageId} ${share.postId}`
  const shareOnce = sharers.get(key) ?? sharer(pageId)
  sharers.set(key, shareOnce)
  const created = await shareOnce(share)
  const { postId, signalText } = share
  recordActivityEvent({ postId, activityType: 'SHARE', signalText })
  const shared = created && mapBackendPostToFeedItem(created)
  if (shared) await addRecentPost(shared, true)
})
