import type { Person } from '../state/person'

/** Activates the paid badge plan. Time that is left of the current badge is added. */
export function startBadge(person: Person) {
  const currentEnd = Date.parse(person.verification_badge_expires_at ?? '')
  const end = new Date(Math.max(currentEnd || 0, Date.now()))
  end.setMonth(end.getMonth() + (person.verification_badge_plan === 'MONTHLY' ? 1 : 12))
  Object.assign(person, {
    is_verified: true,
    verification_status: 'VERIFIED',
    verification_subscription_state: 'ACTIVE',
    verification_badge_expires_at: end.toISOString(),
  })
}
