import { useRef } from 'react'
import { currentToken } from '@/Core/Session/token'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import { countsWatchTime } from '@/Presentation/Post/Card/postRules'
import { addWatchTimeLocal } from '@/Services/Activity/watchTime'
import { recordAdCampaignImpression } from '@/Services/Ads/adEvents'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { sendView, tryCountView } from '@/Services/Posts/sending/postViews'
import type { PostEngagement } from './usePostEngagement'

/** Records the viewer's views of a post's video and how long it was watched. */
export function usePostWatching(
  post: FeedItem,
  { state, showViews }: PostEngagement,
  callbacks?: PostCallbacks,
) {
  const key = getFeedItemStableKey(post)
  const watched = useRef({ key, seconds: 0 })
  return {
    async recordCardView() {
      // Before `tryCountView`: an ad's view counts even if the same post was just seen unsponsored.
      const campaignId = post.isSponsored && post.sponsoredMeta?.campaignId
      if (campaignId) recordAdCampaignImpression({ campaignId, postId: key })
      if (!tryCountView(key)) return
      const view = currentToken() && (await sendView(key, post.postDetails))
      if (!view) return
      const viewCount = view.viewCount ?? state.viewCount + 1
      showViews(viewCount)
      callbacks?.onViewRecorded?.(key, viewCount)
    },
    addCardWatchTime(seconds: number) {
      const wholeSeconds = Math.floor(seconds)
      if (wholeSeconds <= 0 || !countsWatchTime(post)) return
      const previousSeconds = watched.current.key === key ? watched.current.seconds : 0
      watched.current = { key, seconds: previousSeconds + wholeSeconds }
      addWatchTimeLocal(post.id, wholeSeconds, post.postDetails)
    },
    watchedSeconds: () => (watched.current.key === key ? watched.current.seconds : 0),
  }
}
