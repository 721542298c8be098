import { defineData } from './serverState'

/** Settings for everybody. Tests change them with PATCH /control/records/world/1. */
export const settingsOf = defineData(() => ({
  minimumVersion: '1.0.0',
  latestVersion: '1.0.0',
  androidStoreUrl: undefined as string | undefined,
  storeUrl: undefined as string | undefined,
  message: undefined as string | undefined,
  regionControl: {
    enabled: false,
    viewerCountryAllowed: true,
    blockTitle: 'Not in your country yet',
    blockMessage: 'Tarnivel is open in Bangladesh and a few other countries.',
  },
  reaction_mode: 'left' as 'left' | 'right',

  verification: {
    buyEnabled: true,
    currency: 'USD',
    monthlyAmount: 4.99,
    yearlyAmount: 49.99,
    message: 'A badge shows people that it is really you.',
  },
  ads: {
    minimumDailyBudget: 100,
    maximumDailyBudget: 10_000,
    minimumDurationDays: 1,
    maximumDurationDays: 30,
    defaultDurationDays: 7,
    vatRate: 0.15,
    guaranteedCpm: 50,
    minimumGuaranteedImpressions: 50,
    displayCurrency: 'BDT',
    currency: 'BDT',
  },
  /** How long the processing of a new video takes, and its result. */
  videoSeconds: 2,
  videoResult: 'READY' as 'READY' | 'FAILED',
  /** "hosted" sends every badge payment to the payment page. */
  badgePayment: undefined as 'hosted' | undefined,
  /** Extends the list of posts with earnings to this length, to test long lists. */
  earningPosts: undefined as number | undefined,
}))
