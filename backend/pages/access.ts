import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'
import { notify } from '../notifications/notices'
import { noRights, type PageGrant, type Right, type Rights, rightNames } from '../world/page'
import { pagesOf, requireRight, rightsFor } from '../world/pages'
import { peopleOf } from '../world/people'
import { relationsOf } from '../world/relations'
import { serializeGrant } from './serialize'

const readRights = (call: Call, current: Rights): Rights => {
  const right = (name: Right) => call.flag(name) ?? current[name]
  return Object.fromEntries(rightNames.map((name) => [name, right(name)])) as Rights
}

export function registerAccess(server: ApiServer) {
  server.get('/pages/:id/access', (call) => {
    const { world } = call
    const { pages, grants } = pagesOf(world)
    const page = pages.get(call.param('id'))
    if (!rightsFor(world, call.me, page)) throw new Refusal(403, 'You have no access to this page.')
    const status = call.text('status')?.toUpperCase()
    const searchTerm = call.text('searchTerm')?.trim().toLowerCase() ?? ''
    return grants
      .where((grant) => grant.page === page.id && (!status || grant.status === status))
      .map((grant) => serializeGrant(world, grant))
      .filter(({ user }) => user.name.toLowerCase().includes(searchTerm))
  })

  server.post('/pages/:id/access/invite', (call) => {
    const { world, me } = call
    const { pages, grants } = pagesOf(world)
    const page = requireRight(call, pages.get(call.param('id')), 'full_access')
    const invited = peopleOf(world).get(call.required('targetUserId'))
    if (relationsOf(world).areBlocked(me.id, invited.id))
      throw new Refusal(404, 'This person is not available.')
    if (invited.id === page.owner) throw new Refusal(409, 'This page belongs to this person.')
    const rights = readRights(call, noRights)
    const existing = findGrant(call, page.id, invited.id)
    if (existing && existing.status !== 'REJECTED')
      throw new Refusal(409, 'This person is invited already.')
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
    notify(world, invited, { type: 'PAGE_ACCESS_INVITE', ...notice })
    return serializeGrant(world, grant)
  })

  server.patch('/pages/:id/access/:userId', (call) => {
    const { world } = call
    const page = requireRight(call, pagesOf(world).pages.get(call.param('id')), 'full_access')
    const person = peopleOf(world).get(call.param('userId'))
    const grant = findGrant(call, page.id, person.id)
    if (!grant) throw new Refusal(404, 'This person has no access to the page.')
    const status = call.choice('status', ['PENDING', 'ACCEPTED', 'REJECTED'])
    grant.rights = readRights(call, grant.rights)
    grant.status = status ?? grant.status
    return serializeGrant(world, grant)
  })

  server.post('/pages/access/:grantId/respond', (call) => {
    const { world, me } = call
    const grant = pagesOf(world).grants.get(call.param('grantId'))
    if (grant.person !== me.id) throw new Refusal(403, 'This invitation is for somebody else.')
    const action = call.choice('action', ['ACCEPT', 'REJECT'])
    if (!action) throw new Refusal(400, 'Please accept or reject the invitation.')
    if (grant.status !== 'PENDING') throw new Refusal(409, 'This invitation was answered already.')
    grant.status = action === 'ACCEPT' ? 'ACCEPTED' : 'REJECTED'
    notify(world, peopleOf(world).get(grant.invitedBy), {
      type: `PAGE_ACCESS_${grant.status}`,
      actor: me.id,
      page: grant.page,
      page_role_id: grant.id,
    })
    return serializeGrant(world, grant)
  })
}

const findGrant = ({ world }: Call, page: number, person: number): PageGrant | undefined =>
  pagesOf(world).grants.findFirst((grant) => grant.page === page && grant.person === person)
