import type { MonetizationStatus } from '@/Services/Wallet/records'

export type MonetizationState =
  'unknown' | 'restricted' | 'warning' | 'enabled' | 'eligible' | 'notEligible'

/** What the person has to know first. */
export function monetizationState(status?: MonetizationStatus): MonetizationState {
  if (!status) return 'unknown'
  if (status.isRestricted) return 'restricted'
  if (status.isWarning) return 'warning'
  if (status.enabled) return 'enabled'
  return status.eligible ? 'eligible' : 'notEligible'
}

/** How far the followers are from the number that is needed. */
export function followersPercent(status?: MonetizationStatus): number {
  const { followers = 0, minimumFollowers = 0 } = status ?? {}
  return minimumFollowers > 0 ? Math.min(100, (followers / minimumFollowers) * 100) : 0
}
