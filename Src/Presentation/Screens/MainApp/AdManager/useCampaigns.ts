import { type RecordState, useRecord } from '@/Presentation/Loading/useRecord'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { fetchAdCampaigns } from '@/Services/Ads/adCalls'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { useAdCampaigns } from '@/Services/Ads/campaignStore'

/** All campaigns and drafts: cached ones at first, then those loaded at each visit. */
export function useCampaigns(): Omit<RecordState<AdCampaign[]>, 'change' | 'changeRows'> {
  const campaigns: AdCampaign[] = useAdCampaigns()
  const loadState = useRecord('campaigns', {
    async load() {
      await fetchAdCampaigns()
      return Date.now()
    },
  })
  useRefetchOnFocus(loadState.refetch)
  // An empty store does not mean that there are none: `undefined` until the server has answered.
  return { ...loadState, value: campaigns.length || loadState.value ? campaigns : undefined }
}
