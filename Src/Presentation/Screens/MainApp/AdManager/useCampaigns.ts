import { type RecordState, useRecord } from '@/Presentation/Loading/useRecord'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { fetchAdCampaigns } from '@/Services/Ads/adCalls'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { useAdCampaigns } from '@/Services/Ads/campaignStore'

/** The campaigns that the phone knows, which the server brings up to date at each visit. */
export function useCampaigns(): Omit<RecordState<AdCampaign[]>, 'change' | 'changeRows'> {
  const all: AdCampaign[] = useAdCampaigns()
  const load = useRecord('campaigns', {
    async load() {
      await fetchAdCampaigns()
      return Date.now()
    },
  })
  useRefetchOnFocus(load.refetch)
  // Without an answer nobody can tell that there is none.
  return { ...load, value: all.length || load.value ? all : undefined }
}
