/*
 * Lets holders of full access invite people to a page and change their rights, lets people with
 * rights on the page list the grants, and lets the invited person answer. An invitation adds a
 * PENDING grant to the shared state, and its id goes out in the notice as page_role_id, which the
 * respond route takes back as grantId. The answer turns the grant into ACCEPTED or REJECTED and
 * notifies the inviter.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { notify } from '../notifications/notices'
import { noRights, type PageGrant, type Right, type Rights, rightNames } from '../state/page'
import { pagesOf, requireRight, rightsFor } from '../state/pages'
import { peopleOf } from '../state/people'
import { relationsOf } from '../state/relations'
import { serializeGrant } from './serialize'

/**
 * A right sent as false is kept, because ?? falls back only on null or undefined. Sending
 * can_create_posts alone to a grant with full_access therefore leaves full_access on. The result
 * is a new object, so the shared noRights stays as it is.
 */
const readRights = (call: Call, current: Rights): Rights => {
  const readRight = (name: Right) => call.flag(name) ?? current[name]
  return Object.fromEntries(rightNames.map((name) => [name, readRight(name)])) as Rights
}

export function registerAccessRoutes(server: ApiServer) {
  server.get('/pages/:id/access', (call) => {
    const { state } = call
    const { pages, grants } = pagesOf(state)
    const page = pages.get(call.param('id'))
    if (!rightsFor(state, call.me, page))
      throw new HttpError(403, 'You have no access to this page.')
    const status = call.text('status')?.toUpperCase()
    // A missing or blank term becomes '', which every name includes, so nothing is filtered out by
    // it.
    const searchTerm = call.text('searchTerm')?.trim().toLowerCase() ?? ''
    return grants
      .where((grant) => grant.page === page.id && (!status || grant.status === status))
      .map((grant) => serializeGrant(state, grant))
      .filter(({ user }) => user.name.toLowerCase().includes(searchTerm))
  })

  server.post('/pages/:id/access/invite', (call) => {
    const { state, me } = call
    const { pages, grants } = pagesOf(state)
    const page = requireRight(call, pages.get(call.param('id')), 'full_access')
    const invited = peopleOf(state).get(call.required('targetUserId'))
    if (relationsOf(state).areBlocked(me.id, invited.id))
      throw new HttpError(404, 'This person is not available.')
    if (invited.id === page.owner) throw new HttpError(409, 'This page belongs to this person.')
    const rights = readRights(call, noRights)
    const existing = findGrant(call, page.id, invited.id)
    if (existing && existing.status !== 'REJECTED')
      throw new HttpError(409, 'This person is invited already.')
    // A rejected grant makes way for the new one, which keeps one grant per page and person.
    // findGrant relies on that, since it returns the first match.
    if (existing) grants.remove(existing)
    const grant = grants.add({
      id: grants.newId(),
      page: page.id,
      person: invited.id,
      invitedBy: me.id,
      status: 'PENDING',
      rights,
    })
    const notice = { actor: me.id, page: page.id, page_role_id: grant.id }
    notify(state, invited, { type: 'PAGE_ACCESS_INVITE', ...notice })
    return serializeGrant(state, grant)
  })

  server.patch('/pages/:id/access/:userId', (call) => {
    const { state } = call
    const page = requireRight(call, pagesOf(state).pages.get(call.param('id')), 'full_access')
    const person = peopleOf(state).get(call.param('userId'))
    const grant = findGrant(call, page.id, person.id)
    if (!grant) throw new HttpError(404, 'This person has no access to the page.')
    // The status is read before the grant is touched, so an error thrown here leaves rights and
    // status as they were.
    const status = call.choice('status', ['PENDING', 'ACCEPTED', 'REJECTED'])
    grant.rights = readRights(call, grant.rights)
    grant.status = status ?? grant.status
    return serializeGrant(state, grant)
  })

  server.post('/pages/access/:grantId/respond', (call) => {
    const { state, me } = call
    const grant = pagesOf(state).grants.get(call.param('grantId'))
    if (grant.person !== me.id) throw new HttpError(403, 'This invitation is for somebody else.')
    const action = call.choice('action', ['ACCEPT', 'REJECT'])
    if (!action) throw new HttpError(400, 'Please accept or reject the invitation.')
    if (grant.status !== 'PENDING')
      throw new HttpError(409, 'This invitation was answered already.')
    grant.status = action === 'ACCEPT' ? 'ACCEPTED' : 'REJECTED'
    // The type is built from the status set just above, so ACCEPT yields PAGE_ACCESS_ACCEPTED;
    // sending the notice earlier would yield PAGE_ACCESS_PENDING.
    notify(state, peopleOf(state).get(grant.invitedBy), {
      type: `PAGE_ACCESS_${grant.status}`,
      actor: me.id,
      page: grant.page,
      page_role_id: grant.id,
    })
    return serializeGrant(state, grant)
  })
}

/**
 * Matches a grant of whatever status; callers check the status themselves.
 */
const findGrant = ({ state }: Call, page: number, person: number): PageGrant | undefined =>
  pagesOf(state).grants.findFirst((grant) => grant.page === page && grant.person === person)
