/*
 * Walks through one invitation on a running test server, from refusal through PENDING to ACCEPTED.
 * The steps build on each other's state, so their order matters.
 */
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
afterAll(() => client.close())

test('only people with full access can change a page, once they have accepted the invitation', async () => {
  const [nabila, tanvir, jahid] = [
    await client.signIn('u-nabila'),
    await client.signIn('u-tanvir'),
    await client.signIn('u-jahid'),
  ]
  // Addresses the page by its text id, while the access calls use the number 304 for the same
  // page.
  const edit = (call: typeof nabila, bio: string) => call('PATCH', '/pages/pg-baranda', { bio })
  expect((await edit(jahid, 'mine')).status).toBe(403)
  expect((await tanvir('PATCH', '/pages/pg-rannaghor', { bio: 'mine' })).status).toBe(403)

  const invitation = { targetUserId: 'u-jahid', full_access: true }
  expect((await jahid('POST', '/pages/304/access/invite', invitation)).status).toBe(403)
  const grant = (await nabila('POST', '/pages/304/access/invite', invitation)).result
  expect(grant).toMatchObject({ status: 'PENDING', full_access: true, can_create_posts: false })
  expect((await nabila('POST', '/pages/304/access/invite', invitation)).status).toBe(409)
  // A pending grant gives no rights yet, even though it holds full_access.
  expect((await edit(jahid, 'mine')).status).toBe(403)

  const respond = (call: typeof nabila) =>
    call('POST', `/pages/access/${grant.id}/respond`, { action: 'ACCEPT' })
  // This refusal must leave the grant pending, or the next answer would get a 409.
  expect((await respond(tanvir)).status).toBe(403)
  expect((await respond(jahid)).result.status).toBe('ACCEPTED')
  // The invitation sent only full_access, so can_manage_messages being true shows what rightsFor
  // derives from it.
  expect((await edit(jahid, 'ours')).result).toMatchObject({
    bio: 'ours',
    isOwner: false,
    wallet_balance: 2,
    currentUserAccess: { can_manage_messages: true },
  })
  const pageForTanvir = (await tanvir('GET', '/pages/304')).result
  expect(pageForTanvir.wallet_balance).toBeUndefined()
  expect(pageForTanvir.currentUserAccess).toBeUndefined()
})
