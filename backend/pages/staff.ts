import type { Frame } from '../frame/frame'
import { judgeBadge } from '../people/staff'
import type { Page } from '../world/page'
import { pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import { showPage } from './show'

export function registerPagesForStaff(server: Frame) {
  server.staff.manage<Page>('page', {
    records: (world) => pagesOf(world).pages,
    read: ({ verification_status: _status, ...fields }) => fields,
    changed: (world, page, _before, { verification_status }) => {
      const owner = peopleOf(world).get(page.owner)
      if (verification_status) judgeBadge(world, owner, page, verification_status, page.id)
    },
    show: (world, page) => showPage(world, page, peopleOf(world).get(page.owner)),
  })
}
