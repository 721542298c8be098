import type { AdsConfig } from './adsConfig'
import type { AdPlan, AdPrice } from './campaign'
import { daysFromTo } from './days'
import { toHundredths } from './readCampaign'

/** The price of the cheapest possible promotion. */
export const lowestPrice = ({ limits, vatRate }: AdsConfig): number =>
  toHundredths(limits.minimumDailyBudget * limits.minimumDurationDays * (1 + vatRate))

interface AdOffer extends AdPrice {
  /** What is left to pay: all, or for a changed campaign only what exceeds the earlier payments. */
  toPay: number
  /** The tax included in `toPay`. */
  vatToPay: number
  guaranteedImpressions: number
}

/** The price of a promotion. `paid`: what was paid for the same campaign before. */
export function priceOf(
  plan: Pick<AdPlan, 'dailyBudget' | 'startDate' | 'endDate'>,
  config: AdsConfig,
  paid = 0,
): AdOffer {
  const totalBudget = toHundredths(plan.dailyBudget * daysFromTo(plan.startDate, plan.endDate))
  const vatAmount = toHundredths(totalBudget * config.vatRate)
  const totalCharge = toHundredths(totalBudget + vatAmount)
  const toPay = Math.max(0, toHundredths(totalCharge - paid))
  return {
    totalBudget,
    vatAmount,
    totalCharge,
    toPay,
    vatToPay: toHundredths(toPay - toPay / (1 + config.vatRate)),
    guaranteedImpressions: Math.max(
      config.minimumGuaranteedImpressions,
      Math.trunc((Math.trunc(totalCharge) / config.guaranteedCpm) * 1000),
    ),
  }
}
