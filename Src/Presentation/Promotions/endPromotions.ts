import { expectSession, sessionNumber } from '@/Core/Session/sessionNumber'
import { quoted, shortText } from '@/Core/shortText'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { moneyText } from '@/Presentation/Translations/numbers'
import { translator } from '@/Presentation/Translations/translator'
import { fetchAdCampaigns, stopAdCampaigns } from '@/Services/Ads/adCalls'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { paidCampaigns } from '@/Services/Ads/campaignStore'
import { unspentOf } from '@/Services/Ads/insights'
import { inDollars } from '@/Services/Wallet/inDollars'

/** What would take promoted posts from the eyes of those for whom somebody pays. */
type Cause = 'delete' | 'hide' | 'private'

/** So many characters of a post stand side by side on a small phone. */
const A_LINE = 30

/** "$16.09 + $2.50"; in what was paid where nobody knows the dollars. Nothing when all is used up. */
function moneyBack(campaigns: readonly AdCampaign[]): string {
  const back = new Map<string, number>()
  for (const campaign of campaigns) {
    const amount = unspentOf(campaign)
    const dollars = inDollars(amount, campaign.currency)
    const currency = dollars === undefined ? campaign.currency : 'USD'
    back.set(currency, (back.get(currency) ?? 0) + (dollars ?? amount))
  }
  return [...back]
    .filter(([, amount]) => amount > 0)
    .map(([currency, amount]) => moneyText(amount, currency, translator.language))
    .join(' + ')
}

/** Says what is running and how much comes back. `more`: what else there is to know. */
export function askToEndPromotions(
  campaigns: readonly AdCampaign[],
  cause: Cause,
  more?: string,
): Promise<boolean> {
  const t = translator.texts()
  const posts = campaigns
    .map(({ postSnapshot }) => postSnapshot?.postDetails || t('campaigns.promotedPost'))
    .map((text) => quoted(shortText(text, A_LINE)))
    .join('\n')
  const amount = moneyBack(campaigns)
  const message = [
    t(`campaigns.ending.why.${cause}`, { posts }),
    amount && t('campaigns.ending.back', { amount }),
    more,
  ]
  return askToConfirm(
    t(`campaigns.ending.title.${cause}`),
    message.filter(Boolean).join('\n\n'),
    t(`campaigns.ending.yes.${cause}`),
    true,
  )
}

/**
 * Before something hides posts: asks about those that are promoted, and stops that. False: the person would
 * rather leave everything as it is. Raises when a promotion could not be stopped.
 */
export async function endPromotions(
  which: (campaign: AdCampaign) => boolean,
  cause: Cause,
): Promise<boolean> {
  const session = sessionNumber()
  // Another phone may have paid for one. What this phone knows serves where nobody answers.
  await fetchAdCampaigns().catch(() => {})
  expectSession(session)
  const campaigns = paidCampaigns(which)
  if (campaigns.length === 0) return true
  if (!(await askToEndPromotions(campaigns, cause))) return false
  await stopAdCampaigns(campaigns)
  return true
}
