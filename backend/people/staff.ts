import type { ApiServer } from '../frame/apiServer'
import { notify } from '../notifications/notices'
import { peopleOf } from '../world/people'
import type { Person } from '../world/person'
import { hashSecret } from '../world/secrets'
import type { World } from '../world/world'
import { startBadge } from './badge'
import { setOnline } from './presence'
import { serializeMe } from './serialize'

const noticeTypes: Record<string, string> = {
  VERIFIED: 'VERIFICATION_APPROVED',
  REJECTED: 'VERIFICATION_REJECTED',
  RESUBMIT: 'VERIFICATION_RESUBMIT',
}

/** Gives or removes a person's or page's badge, as the staff decided, and notifies the owner. */
export function applyBadgeDecision(
  world: World,
  owner: Person,
  badge: { is_verified: boolean },
  status: unknown,
  recipient_page_id?: number,
) {
  badge.is_verified = status === 'VERIFIED'
  const type = noticeTypes[String(status)]
  if (type) notify(world, owner, { type, ...(recipient_page_id && { recipient_page_id }) })
}

export function registerPeopleForStaff(server: ApiServer) {
  server.staff.makeEditable<Person>('person', {
    records: peopleOf,
    read: ({ online: _online, password, ...fields }) =>
      password === undefined ? fields : { ...fields, password: hashSecret(String(password)) },
    onChange: (world, person, before, sent) => {
      if (typeof sent.online === 'boolean') setOnline(world, person, sent.online)
      if (person.verification_status !== before.verification_status) {
        applyBadgeDecision(world, person, person, person.verification_status)
        const isPaid = person.verification_subscription_state === 'PENDING_APPROVAL'
        if (person.is_verified && isPaid) startBadge(person)
      }
      if (person.isRestricted && !before.isRestricted)
        notify(world, person, { type: 'MONETIZATION_RESTRICTED' })
      if (person.isWarned && !before.isWarned)
        notify(world, person, { type: 'MONETIZATION_WARNING' })
    },
    serialize: serializeMe,
  })
}
