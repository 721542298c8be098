import type { AdsConfig } from './adsConfig'
import type { AdPlan, AdPrice } from './campaign'
import { daysFromTo } from './days'
import { toHundredths } from './readCampaign'

/** What the smallest promotion costs. */
export const lowestPrice = ({ limits, vatRate }: AdsConfig): number =>
  toHundredths(limits.minimumDailyBudget * limits.minimumDurationDays * (1 + vatRate))

interface AdOffer extends AdPrice {
  /** What is to pay now: all, or what an update costs more than was paid already. */
  toPay: number
  /** The tax in it. */
  vatToPay: number
  guaranteedImpressions: number
}

/** What a promotion costs, by the server's prices. `paid`: for the same campaign, until now. */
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
