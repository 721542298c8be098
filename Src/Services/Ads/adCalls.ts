import { API_ENDPOINTS } from '@/Core/Network'
import { listOf } from '@/Core/readers'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { sentList } from '@/Services/sentList'
import { server } from '@/Services/server'
import { usable } from '@/Services/usable'
import { type AdsConfig, adsConfigIn } from './adsConfig'
import type { AdCampaign } from './campaign'
import { isCampaign, isOver } from './campaignLists'
import { listAdCampaigns, syncAdCampaigns, takeAdCampaign } from './campaignStore'
import { readCampaign } from './readCampaign'

export const fetchAdCheckoutConfig = async (): Promise<AdsConfig | null> =>
  adsConfigIn(await server.get(API_ENDPOINTS.ads.config))

/** Brings the list of campaigns up to date. */
export async function fetchAdCampaigns(): Promise<void> {
  const askedAt = Date.now()
  const session = sessionNumber()
  // Any other answer is no list without campaigns.
  const sent = usable(listOf(readCampaign)(sentList(await server.get(API_ENDPOINTS.ads.campaigns))))
  if (session === sessionNumber()) syncAdCampaigns(sent, askedAt)
}

export type AdAction = 'pause' | 'resume' | 'stop'

const isDone: Record<AdAction, (campaign: AdCampaign) => boolean> = {
  pause: ({ status }) => status === 'paused',
  resume: ({ status }) => status === 'running',
  stop: isOver,
}

/**
 * Pauses, resumes or ends a campaign. Asking twice does no harm, and what was done counts, here or on
 * another phone, whatever became of the reply.
 */
export async function updateAdCampaignStatus({ id }: AdCampaign, action: AdAction): Promise<void> {
  const session = sessionNumber()
  try {
    const campaign = readCampaign(await server.patch(API_ENDPOINTS.ads.byId(id), { action }))
    if (session !== sessionNumber()) return
    if (campaign) takeAdCampaign(campaign)
    else await fetchAdCampaigns()
  } catch (error) {
    if (session !== sessionNumber()) throw error
    await fetchAdCampaigns().catch(() => {})
    const campaign = listAdCampaigns().find(isCampaign(id))
    if (!campaign || !isDone[action](campaign)) throw error
  }
}

/** One after the other, so that the first failure leaves the rest as it was. */
export async function stopAdCampaigns(campaigns: readonly AdCampaign[]): Promise<void> {
  for (const campaign of campaigns) await updateAdCampaignStatus(campaign, 'stop')
}
