import type { MonetizationStatus } from '@/Services/Wallet/records'

export type MonetizationState =
  'unknown' | 'restricted' | 'warning' | 'enabled' | 'eligible' | 'notEligible'

/** The state to show. If several apply, the one that the person must know about first. */
export function monetizationState(status?: MonetizationStatus): MonetizationState {
  if (!status) return 'unknown'
  if (status.isRestricted) return 'restricted'
  if (status.isWarning) return 'warning'
  if (status.enabled) return 'enabled'
  return status.eligible ? 'eligible' : 'notEligible'
}

/** How much of the required number of followers is reached, in per cent. */
export function followersPercent(status?: MonetizationStatus): number {
  const { followers = 0, minimumFollowers = 0 } = status ?? {}
  return minimumFollowers > 0 ? Math.min(100, (followers / minimumFollowers) * 100) : 0
}
