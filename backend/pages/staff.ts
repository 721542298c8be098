import type { ApiServer } from '../frame/apiServer'
import { applyBadgeDecision } from '../people/staff'
import type { Page } from '../world/page'
import { pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import { serializePage } from './serialize'

export function registerPagesForStaff(server: ApiServer) {
  server.staff.makeEditable<Page>('page', {
    records: (world) => pagesOf(world).pages,
    read: ({ verification_status: _status, ...fields }) => fields,
    onChange: (world, page, _before, { verification_status }) => {
      const owner = peopleOf(world).get(page.owner)
      if (verification_status) applyBadgeDecision(world, owner, page, verification_status, page.id)
    },
    serialize: (world, page) => serializePage(world, page, peopleOf(world).get(page.owner)),
  })
}
