import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { Records } from '../frame/records'
import { allRights, type Page, type PageGrant, type Right, type Rights } from './page'
import type { Person } from './person'
import { seedPages } from './seedPages'
import { defineData, type ServerState } from './serverState'

export const pagesOf = defineData((state) => {
  const pages = new Records<Page>('page', (page) => [page.page_id, page.username])
  const grants = new Records<PageGrant>('invitation')
  seedPages(state, pages, grants)
  return { pages, grants }
})

/** What the person may do for the page; undefined if they have no access to it. */
export function rightsFor(
  state: ServerState,
  person: Person | undefined,
  page: Page,
): Rights | undefined {
  if (!person) return undefined
  if (page.owner === person.id) return allRights
  const grant = pagesOf(state).grants.findFirst(
    (candidate) =>
      candidate.page === page.id &&
      candidate.person === person.id &&
      candidate.status === 'ACCEPTED',
  )
  return grant?.rights.full_access ? allRights : grant?.rights
}

export const hasPagePermission = (
  state: ServerState,
  person: Person | undefined,
  page: Page,
  right: Right,
) => rightsFor(state, person, page)?.[right] ?? false

const NO_RIGHT = 'You have no right to do this for the page.'

/** Refuses the call unless its person has this right for the page. */
export function requireRight(call: Call, page: Page, right: Right): Page {
  if (!hasPagePermission(call.state, call.me, page, right)) throw new HttpError(403, NO_RIGHT)
  return page
}

/** The page that the viewer acts as while reading, if `field` names one. Any role is enough. */
export function readViewingPage(call: Call, field: string): Page | undefined {
  const id = call.viewer && call.text(field)
  if (!id) return undefined
  const page = pagesOf(call.state).pages.get(id)
  if (!rightsFor(call.state, call.viewer, page)) throw new HttpError(403, NO_RIGHT)
  return page
}

/** The page that the call acts as, if `field` names one. Refuses people without the right. */
export function readActingPage(call: Call, field: string, right: Right): Page | undefined {
  const id = call.text(field)
  return id ? requireRight(call, pagesOf(call.state).pages.get(id), right) : undefined
}
