import { API_ENDPOINTS } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'
import { buildFormData } from '@/Services/buildFormData'
import { dedupeInFlight } from '@/Services/dedupeInFlight'
import { idempotentCreateFor } from '@/Services/idempotentCreate'
import { fetchLatestPosts, hasText } from '@/Services/Posts/lists/latestPosts'
import { addRecentPost } from '@/Services/Posts/lists/recentPosts'
import { getFeedItemStableKey, mapBackendPostToFeedItem } from '@/Services/Posts/reading/mapPost'
import type { BackendPost } from '@/Services/Posts/reading/records'
import { server } from '@/Services/server'
import type { Visibility } from './newPost'

interface Share {
  postId: string
  caption: string
  /** For the activity log: the caption, or the post's text if there is none. */
  signalText: string
  /** Public by default. */
  visibility?: Visibility
}

/** Shares one post without duplicates, as the person or as one of their pages. */
const createShareOf = idempotentCreateFor((sharedPostId: string, pageId?: string) => ({
  list: () => fetchLatestPosts(pageId),
  keyOf: getFeedItemStableKey,
  matches: (post: BackendPost, { caption }: Share) =>
    String(mapBackendPostToFeedItem(post)?.originalPost?.id) === sharedPostId &&
    hasText(post, caption),
  async create({ caption, visibility = 'PUBLIC' }: Share) {
    const form = buildFormData({
      type: 'NORMAL',
      content: caption,
      visibility,
      sharedPostId,
      pageId,
    })
    const created = await server.form(API_ENDPOINTS.posts.base, form)
    return isRecord(created) ? created : undefined
  },
}))

/** Shares a post to the feed of the viewer, or of the page that they act as. */
export const sharePost = dedupeInFlight(async (share: Share, pageId?: string): Promise<void> => {
  const created = await createShareOf(share.postId, pageId)(share)
  const { postId, signalText } = share
  recordActivityEvent({ postId, activityType: 'SHARE', signalText })
  const shared = created && mapBackendPostToFeedItem(created)
  if (shared) await addRecentPost(shared, true)
})
