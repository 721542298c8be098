import { useRef } from 'react'
import { currentToken } from '@/Core/Session/token'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import { isWatchTimeRecorded } from '@/Presentation/Post/Card/postRules'
import { addWatchTimeLocal } from '@/Services/Activity/watchTime'
import { recordAdCampaignImpression } from '@/Services/Ads/adEvents'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { countsAsNewView, sendView } from '@/Services/Posts/sending/postViews'
import type { PostEngagement } from './usePostEngagement'

/**
 * Records the viewer's views of a post's video and how long it was watched. The views of guests are
 * not sent.
 */
export function usePostWatching(
  post: FeedItem,
  { state, showViewCount }: PostEngagement,
  callbacks?: PostCallbacks,
) {
  const key = getFeedItemStableKey(post)
  const watchTime = useRef({ key, seconds: 0 })
  return {
    async recordCardView() {
      // Before `countsAsNewView`: an ad's view counts even if the post was just seen unsponsored.
      const campaignId = post.isSponsored && post.sponsoredMeta?.campaignId
      if (campaignId) recordAdCampaignImpression({ campaignId, postId: key })
      if (!countsAsNewView(key)) return
      const response = currentToken() && (await sendView(key, post.postDetails))
      if (!response) return
      const viewCount = response.viewCount ?? state.viewCount + 1
      showViewCount(viewCount)
      callbacks?.onViewRecorded?.(key, viewCount)
    },
    addCardWatchTime(seconds: number) {
      const wholeSeconds = Math.floor(seconds)
      if (wholeSeconds <= 0 || !isWatchTimeRecorded(post)) return
      const previousSeconds = watchTime.current.key === key ? watchTime.current.seconds : 0
      watchTime.current = { key, seconds: previousSeconds + wholeSeconds }
      addWatchTimeLocal(post.id, wholeSeconds, post.postDetails)
    },
    watchedSeconds: () => (watchTime.current.key === key ? watchTime.current.seconds : 0),
  }
}
