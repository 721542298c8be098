/*
 * Makes pages editable for staff, with the badge decision handled apart from the plain fields and
 * the result shown as the owner sees it.
 */
import type { ApiServer } from '../frame/apiServer'
import { applyBadgeDecision } from '../people/staff'
import type { Page } from '../state/page'
import { pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import { serializePage } from './serialize'

export function makePagesEditable(server: ApiServer) {
  server.staff.makeEditable<Page>('page', {
    records: (state) => pagesOf(state).pages,
    // Leaves verification_status out of the fields to store; onChange passes it to
    // applyBadgeDecision, which also needs the owner.
    toRecordFields: ({ verification_status: _status, ...fields }) => fields,
    onChange: (state, page, _before, { verification_status }) => {
      const owner = peopleOf(state).get(page.owner)
      if (verification_status) applyBadgeDecision(state, owner, page, verification_status, page.id)
    },
    serialize: (state, page) => serializePage(state, page, peopleOf(state).get(page.owner)),
  })
}
