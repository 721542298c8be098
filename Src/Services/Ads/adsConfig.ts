import { number, type Reader, text } from '@/Core/readers'
import { isRecord } from '@/Core/records'

/** The limits for a promotion's daily budget and duration. */
export interface AdLimits {
  minimumDailyBudget: number
  maximumDailyBudget: number
  minimumDurationDays: number
  maximumDurationDays: number
  defaultDurationDays: number
}

/** The server's prices and limits for promotions. Without them nothing can be paid. */
export interface AdsConfig {
  limits: AdLimits
  currency: string
  vatRate: number
  /** The price of 1,000 guaranteed impressions. */
  guaranteedCpm: number
  minimumGuaranteedImpressions: number
}

/** Fallback for limits that the server does not send, and for screens that do not load them. */
export const USUAL_LIMITS: AdLimits = {
  minimumDailyBudget: 100,
  maximumDailyBudget: 10_000,
  minimumDurationDays: 1,
  maximumDurationDays: 30,
  defaultDurationDays: 7,
}

const positive: Reader<number> = (value) => {
  const found = number(value)
  return found && found > 0 ? found : undefined
}

export function adsConfigIn(raw: unknown): AdsConfig | undefined {
  if (!isRecord(raw)) return undefined
  const atLeast = (value: unknown, fallback: number, min = 1) =>
    Math.max(min, Math.round(positive(value) ?? fallback))
  const budget = (name: string) => positive(raw[name]) ?? positive(raw[`${name}Bdt`])

  const minimumDailyBudget = atLeast(budget('minimumDailyBudget'), USUAL_LIMITS.minimumDailyBudget)
  const minimumDurationDays = atLeast(raw.minimumDurationDays, USUAL_LIMITS.minimumDurationDays)
  const maximumDurationDays = atLeast(
    raw.maximumDurationDays,
    USUAL_LIMITS.maximumDurationDays,
    minimumDurationDays,
  )
  const currency = [raw.displayCurrency, raw.currency]
    .map((code) => text(code)?.trim().toUpperCase())
    .find(Boolean)
  return {
    limits: {
      minimumDailyBudget,
      maximumDailyBudget: atLeast(
        budget('maximumDailyBudget'),
        USUAL_LIMITS.maximumDailyBudget,
        minimumDailyBudget,
      ),
      minimumDurationDays,
      maximumDurationDays,
      defaultDurationDays: Math.min(
        maximumDurationDays,
        atLeast(raw.defaultDurationDays, USUAL_LIMITS.defaultDurationDays, minimumDurationDays),
      ),
    },
    currency: currency ?? 'USD',
    vatRate: Math.max(0, number(raw.vatRate) ?? 0.15),
    guaranteedCpm: Math.max(
      1,
      Math.trunc(positive(raw.guaranteedCpm) ?? positive(raw.guaranteedCpmBdt) ?? 50),
    ),
    minimumGuaranteedImpressions: Math.trunc(positive(raw.minimumGuaranteedImpressions) ?? 50),
  }
}
