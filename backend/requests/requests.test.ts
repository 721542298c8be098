import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.send('POST', '/control/reset', { posts: 120 }))
afterAll(() => client.close())

const newestNotice = async (person: string) =>
  (await (await client.signIn(person))('GET', '/notifications?limit=1')).result[0]

test('the author of a request can accept an answer once, and sees the phone number only then', async () => {
  const [nabila, tanvir] = [await client.signIn('u-nabila'), await client.signIn('u-tanvir')]
  const answer = () => nabila('POST', '/donations', { postId: 'po-blood-tanvir' })
  const donation = (await answer()).result
  expect(donation).toMatchObject({
    postId: 'po-blood-tanvir',
    status: 'PENDING',
    donorType: 'self',
  })
  expect((await answer()).status).toBe(409)
  expect(await newestNotice('u-tanvir')).toMatchObject({
    type: 'DONATION_REQUEST',
    post_id: 'po-blood-tanvir',
  })

  const answers = async () => (await tanvir('GET', '/donations/post/po-blood-tanvir')).result
  expect((await answers())[0].donor).toMatchObject({ user_id: 'u-nabila', firstName: 'Nabila' })
  expect((await answers())[0].donor.phone_number).toBeUndefined()
  const decide = (word: string) => tanvir('PATCH', `/donations/${donation.id}/${word}`, {})
  expect((await nabila('PATCH', `/donations/${donation.id}/accept`, {})).status).toBe(403)
  expect((await decide('accept')).result.status).toBe('ACCEPTED')
  expect((await decide('reject')).status).toBe(409)
  expect((await answers())[0].donor.phone_number).toBe('+8801700000101')
  expect((await newestNotice('u-nabila')).type).toBe('DONATION_ACCEPTED')
  expect((await nabila('GET', '/donations/my-history')).result[0].status).toBe('ACCEPTED')
})

test.each`
  person        | post                 | status
  ${'u-nabila'} | ${'po-rice'}         | ${403}
  ${'u-tanvir'} | ${'po-blood-done'}   | ${400}
  ${'u-tanvir'} | ${'po-iftar-over'}   | ${400}
  ${'u-tanvir'} | ${'po-blankets-off'} | ${400}
  ${'u-tanvir'} | ${'po-cat'}          | ${400}
  ${'u-tanvir'} | ${'po-nothing'}      | ${404}
`('$person cannot answer $post', async ({ person, post, status }) => {
  const call = await client.signIn(person)
  expect((await call('POST', '/donations', { postId: post })).status).toBe(status)
})

test('only the author sees who answered', async () => {
  const tanvir = await client.signIn('u-tanvir')
  expect((await tanvir('GET', '/donations/post/po-rice')).status).toBe(403)
})

test('the answer of somebody who has blocked the author can no longer be accepted', async () => {
  const [nabila, tanvir] = [await client.signIn('u-nabila'), await client.signIn('u-tanvir')]
  const donation = (await nabila('POST', '/donations', { postId: 'po-blood-tanvir' })).result
  await nabila('POST', '/users/block', { blockedId: 'u-tanvir' })
  expect((await tanvir('PATCH', `/donations/${donation.id}/accept`, {})).status).toBe(404)
  expect((await nabila('GET', '/donations/my-history')).result[0].status).toBe('PENDING')
})
