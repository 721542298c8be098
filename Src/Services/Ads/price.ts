import type { AdsConfig } from './adsConfig'
import type { AdPlan, AdPrice } from './campaign'
import { durationOf } from './estimate'
import { toHundredths } from './readCampaign'

interface AdOffer extends AdPrice {
  /** What is to pay now: all, or what an update costs more than was paid already. */
  toPay: number
  guaranteedImpressions: number
}

/** What a promotion costs, by the server's prices. `paid`: for the same campaign, until now. */
export function priceOf(
  plan: Pick<AdPlan, 'dailyBudget' | 'startDate' | 'endDate'>,
  config: AdsConfig,
  paid = 0,
): AdOffer {
  const totalBudget = plan.dailyBudget * durationOf(plan, config.limits)
  const vatAmount = toHundredths(totalBudget * config.vatRate)
  const totalCharge = toHundredths(totalBudget + vatAmount)
  return {
    totalBudget,
    vatAmount,
    totalCharge,
    toPay: Math.max(0, toHundredths(totalCharge - paid)),
    guaranteedImpressions: Math.max(
      config.minimumGuaranteedImpressions,
      Math.trunc((Math.trunc(totalCharge) / config.guaranteedCpm) * 1000),
    ),
  }
}
