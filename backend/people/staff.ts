/*
 * Lets staff edit people's records and carries out what follows from an edit. After a change,
 * `onChange` compares the record with its state before and triggers presence events, badge changes
 * and notices.
 */
import type { ApiServer } from '../frame/apiServer'
import { notify } from '../notifications/notices'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import { hashSecret } from '../state/secrets'
import type { ServerState } from '../state/serverState'
import { startBadge } from './badge'
import { setOnline } from './presence'
import { serializeMe } from './serialize'

const noticeTypeByStatus: Record<string, string> = {
  VERIFIED: 'VERIFICATION_APPROVED',
  REJECTED: 'VERIFICATION_REJECTED',
  RESUBMIT: 'VERIFICATION_RESUBMIT',
}

/** Gives or removes a person's or page's badge, as the staff decided, and notifies the owner. */
export function applyBadgeDecision(
  state: ServerState,
  owner: Person,
  profile: { is_verified: boolean },
  status: unknown,
  recipient_page_id?: number,
) {
  // Any other status removes the badge, including one without a notice in the table above.
  profile.is_verified = status === 'VERIFIED'
  const type = noticeTypeByStatus[String(status)]
  if (type) notify(state, owner, { type, ...(recipient_page_id && { recipient_page_id }) })
}

/** The owner and the profile of a person's badge are the same record. */
export function makePeopleEditable(server: ApiServer) {
  server.staff.makeEditable<Person>('person', {
    records: peopleOf,
    // `online` is left out of the stored fields: if it were written here, `setOnline` would find
    // no difference and tell nobody. A new password is stored only as a hash.
    toRecordFields: ({ online: _online, password, ...fields }) =>
      password === undefined ? fields : { ...fields, password: hashSecret(String(password)) },
    onChange: (state, person, before, sentFields) => {
      if (typeof sentFields.online === 'boolean') setOnline(state, person, sentFields.online)
      // Saving the same status again must not repeat the notice.
      if (person.verification_status !== before.verification_status) {
        applyBadgeDecision(state, person, person, person.verification_status)
        const isPaid = person.verification_subscription_state === 'PENDING_APPROVAL'
        // Reads `is_verified`, which the decision above has just set, so the order matters.
        if (person.is_verified && isPaid) startBadge(person)
      }
      if (person.isRestricted && !before.isRestricted)
        notify(state, person, { type: 'MONETIZATION_RESTRICTED' })
      if (person.isWarned && !before.isWarned)
        notify(state, person, { type: 'MONETIZATION_WARNING' })
    },
    serialize: serializeMe,
  })
}
