import type { AdsConfig } from './adsConfig'
import type { AdPlan, AdPrice } from './campaign'
import { countDays } from './days'
import { roundMoney } from './readCampaign'

/** The price of the cheapest possible promotion. */
export const lowestPrice = ({ limits, vatRate }: AdsConfig): number =>
  roundMoney(limits.minimumDailyBudget * limits.minimumDurationDays * (1 + vatRate))

interface PriceDetails extends AdPrice {
  /** What is left to pay: all, or for a changed campaign only what exceeds the earlier payments. */
  toPay: number
  /** The tax included in `toPay`. */
  vatToPay: number
  guaranteedImpressions: number
}

/** The price of a promotion. `paidBefore`: what was already paid for its campaign. */
export function calculatePrice(
  plan: Pick<AdPlan, 'dailyBudget' | 'startDate' | 'endDate'>,
  config: AdsConfig,
  paidBefore = 0,
): PriceDetails {
  const totalBudget = roundMoney(plan.dailyBudget * countDays(plan.startDate, plan.endDate))
  const vatAmount = roundMoney(totalBudget * config.vatRate)
  const totalCharge = roundMoney(totalBudget + vatAmount)
  const toPay = Math.max(0, roundMoney(totalCharge - paidBefore))
  return {
    totalBudget,
    vatAmount,
    totalCharge,
    toPay,
    vatToPay: roundMoney(toPay - toPay / (1 + config.vatRate)),
    guaranteedImpressions: Math.max(
      config.minimumGuaranteedImpressions,
      Math.trunc((Math.trunc(totalCharge) / config.guaranteedCpm) * 1000),
    ),
  }
}
