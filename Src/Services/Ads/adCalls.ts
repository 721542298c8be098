import { API_ENDPOINTS } from '@/Core/Network'
import { listOf } from '@/Core/readers'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { server } from '@/Services/server'
import { usable } from '@/Services/usable'
import { type AdsConfig, adsConfigIn } from './adsConfig'
import type { AdCampaign } from './campaign'
import { syncAdCampaigns, takeAdCampaign } from './campaignStore'
import { readCampaign } from './readCampaign'

export const fetchAdCheckoutConfig = async (): Promise<AdsConfig | null> =>
  adsConfigIn(await server.get(API_ENDPOINTS.ads.config))

/** Brings the list of campaigns up to date. */
export async function fetchAdCampaigns(): Promise<void> {
  const askedAt = Date.now()
  const session = sessionNumber()
  // Any other answer is no list without campaigns.
  const sent = usable(listOf(readCampaign)(await server.get(API_ENDPOINTS.ads.campaigns)))
  if (session === sessionNumber()) syncAdCampaigns(sent, askedAt)
}

export type AdAction = 'pause' | 'resume' | 'stop'

/** Pauses, resumes or ends a campaign. Asking twice does no harm. */
export async function updateAdCampaignStatus({ id }: AdCampaign, action: AdAction): Promise<void> {
  const session = sessionNumber()
  const campaign = readCampaign(await server.patch(API_ENDPOINTS.ads.byId(id), { action }))
  if (session !== sessionNumber()) return
  if (campaign) takeAdCampaign(campaign)
  else await fetchAdCampaigns()
}
