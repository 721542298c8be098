import { useRecord } from '@/Presentation/Loading/useRecord'
import { useReturn } from '@/Presentation/Loading/useReturn'
import { fetchAdCampaigns } from '@/Services/Ads/adCalls'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { useAdCampaigns } from '@/Services/Ads/campaignStore'

/** The campaigns that the phone knows, which the server brings up to date at each visit. */
export function useCampaigns() {
  const all: AdCampaign[] = useAdCampaigns()
  const load = useRecord('campaigns', {
    async load() {
      await fetchAdCampaigns()
      return Date.now()
    },
  })
  useReturn(load.renew)
  return { ...load, all }
}
