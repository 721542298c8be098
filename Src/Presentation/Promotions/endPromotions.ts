import { sessionNumber, throwIfSessionEnded } from '@/Core/Session/sessionNumber'
import { quoted, truncateWithEllipsis } from '@/Core/shortText'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { moneyText } from '@/Presentation/Translations/numbers'
import { translator } from '@/Presentation/Translations/translator'
import { fetchAdCampaigns, stopAdCampaigns } from '@/Services/Ads/adCalls'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { listLiveCampaigns } from '@/Services/Ads/campaignStore'
import { estimateRefund } from '@/Services/Ads/insights'
import { toDollars } from '@/Services/Wallet/toDollars'

/** Why promotions end: a post is deleted or no longer public, or the profile becomes private. */
type Cause = 'delete' | 'hide' | 'private'

/** How many characters of a post fit into one line on a small phone. */
const LINE_LENGTH = 30

/**
 * The refund as a text, such as "$16.09 + EUR 2.50": amounts without a known exchange rate keep
 * their currency. Empty if nothing is left to refund.
 */
function formatRefund(campaigns: readonly AdCampaign[]): string {
  const refunds = new Map<string, number>()
  for (const campaign of campaigns) {
    const amount = estimateRefund(campaign)
    const dollars = toDollars(amount, campaign.currency)
    const currency = dollars === undefined ? campaign.currency : 'USD'
    refunds.set(currency, (refunds.get(currency) ?? 0) + (dollars ?? amount))
  }
  return [...refunds]
    .filter(([, amount]) => amount > 0)
    .map(([currency, amount]) => moneyText(amount, currency, translator.language))
    .join(' + ')
}

/** Asks for confirmation and names the refund. `extraText`: a further paragraph. */
export function askToEndPromotions(
  campaigns: readonly AdCampaign[],
  cause: Cause,
  extraText?: string,
): Promise<boolean> {
  const t = translator.getT()
  const posts = campaigns
    .map(({ postSnapshot }) => postSnapshot?.postDetails || t('campaigns.promotedPost'))
    .map((text) => quoted(truncateWithEllipsis(text, LINE_LENGTH)))
    .join('\n')
  const amount = formatRefund(campaigns)
  const message = [
    t(`campaigns.ending.why.${cause}`, { posts }),
    amount && t('campaigns.ending.back', { amount }),
    extraText,
  ]
  return askToConfirm(
    t(`campaigns.ending.title.${cause}`),
    message.filter(Boolean).join('\n\n'),
    t(`campaigns.ending.yes.${cause}`),
    true,
  )
}

/**
 * Call this before posts stop being public: asks whether to stop their promotions, and stops them.
 * False: the person cancelled, so the posts must stay public. Throws if stopping one fails.
 */
export async function endPromotions(
  matches: (campaign: AdCampaign) => boolean,
  cause: Cause,
): Promise<boolean> {
  const session = sessionNumber()
  // Loads promotions that were paid for on another phone. If this fails, use those known here.
  await fetchAdCampaigns().catch(() => {})
  throwIfSessionEnded(session)
  const campaigns = listLiveCampaigns(matches)
  if (campaigns.length === 0) return true
  if (!(await askToEndPromotions(campaigns, cause))) return false
  await stopAdCampaigns(campaigns)
  return true
}
