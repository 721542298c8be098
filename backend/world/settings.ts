import { worldPart } from './world'

/** What the service's staff can set for everybody. Tests change it through the controls. */
export const settingsOf = worldPart(() => ({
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
  /** How long a new video is in work, and how that ends. */
  videoSeconds: 2,
  videoResult: 'READY' as 'READY' | 'FAILED',
  /** "hosted" sends every badge payment to the payment page. */
  badgePayment: undefined as 'hosted' | undefined,
  /** Fills the list of posts that earn up to so many. */
  earningPosts: undefined as number | undefined,
}))
