import { type Parser, parseNumber, parseText } from '@/Core/parsers'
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
export const DEFAULT_LIMITS: AdLimits = {
  minimumDailyBudget: 100,
  maximumDailyBudget: 10_000,
  minimumDurationDays: 1,
  maximumDurationDays: 30,
  defaultDurationDays: 7,
}

const parsePositive: Parser<number> = (value) => {
  const parsed = parseNumber(value)
  return parsed && parsed > 0 ? parsed : undefined
}

export function parseAdsConfig(raw: unknown): AdsConfig | undefined {
  if (!isRecord(raw)) return undefined
  const atLeast = (value: unknown, fallback: number, min = 1) =>
    Math.max(min, Math.round(parsePositive(value) ?? fallback))
  const budget = (name: string) => parsePositive(raw[name]) ?? parsePositive(raw[`${name}Bdt`])

  const minimumDailyBudget = atLeast(
    budget('minimumDailyBudget'),
    DEFAULT_LIMITS.minimumDailyBudget,
  )
  const minimumDurationDays = atLeast(raw.minimumDurationDays, DEFAULT_LIMITS.minimumDurationDays)
  const maximumDurationDays = atLeast(
    raw.maximumDurationDays,
    DEFAULT_LIMITS.maximumDurationDays,
    minimumDurationDays,
  )
  const currency = [raw.displayCurrency, raw.currency]
    .map((code) => parseText(code)?.trim().toUpperCase())
    .find(Boolean)
  return {
    limits: {
      minimumDailyBudget,
      maximumDailyBudget: atLeast(
        budget('maximumDailyBudget'),
        DEFAULT_LIMITS.maximumDailyBudget,
        minimumDailyBudget,
      ),
      minimumDurationDays,
      maximumDurationDays,
      defaultDurationDays: Math.min(
        maximumDurationDays,
        atLeast(raw.defaultDurationDays, DEFAULT_LIMITS.defaultDurationDays, minimumDurationDays),
      ),
    },
    currency: currency ?? 'USD',
    vatRate: Math.max(0, parseNumber(raw.vatRate) ?? 0.15),
    guaranteedCpm: Math.max(
      1,
      Math.trunc(parsePositive(raw.guaranteedCpm) ?? parsePositive(raw.guaranteedCpmBdt) ?? 50),
    ),
    minimumGuaranteedImpressions: Math.trunc(parsePositive(raw.minimumGuaranteedImpressions) ?? 50),
  }
}
