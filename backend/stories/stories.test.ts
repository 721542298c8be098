/*
 * Tests the story routes over HTTP on one server, which is reset before each test so that stories
 * and views do not carry over. One test follows a story from posting to deletion through the eyes
 * of its author, a friend and a third person; the other sends faulty forms.
 */
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.reset())
afterAll(() => client.close())

type Group = { user: { user_id: string }; stories: { id: number; is_viewed: boolean }[] }

/**
 * The defaults make a complete text story, so a test names only the fields that matter to it.
 */
const storyForm = (fields: Record<string, string>) => {
  const form = new FormData()
  for (const [name, value] of Object.entries({ type: 'TEXT', content: 'নমস্কার', ...fields }))
    form.set(name, value)
  return form
}

test('friends can view a story, and only its author sees who did', async () => {
  const [nabila, tanvir, rafiq] = [
    await client.signIn('u-nabila'),
    await client.signIn('u-tanvir'),
    await client.signIn('u-rafiq'),
  ]
  const authors = async (person: typeof nabila): Promise<string[]> =>
    (await person('GET', '/stories')).result.stories.map(({ user }: Group) => user.user_id)
  expect((await authors(nabila))[0]).toBe('u-nabila')

  const { result: story } = await nabila('POST', '/stories', storyForm({ privacy: 'FRIENDS_ONLY' }))
  const path = `/stories/${story.id}`
  // Somebody who may not see the story gets 404, as if it did not exist; the friend below, who may
  // see it, gets 403 for the author's actions.
  expect((await rafiq('POST', `${path}/view`, {})).status).toBe(404)
  // Views are kept in a map by person, so the second view must not add a second viewer. In the
  // same way "SAD" replaces "WOW".
  for (let time = 0; time < 2; time++) await tanvir('POST', `${path}/view`, {})
  for (const reaction_type of ['WOW', 'SAD'])
    await tanvir('POST', `${path}/reaction`, { reaction_type })

  expect((await tanvir('GET', `${path}/viewers`)).status).toBe(403)
  expect((await nabila('GET', `${path}/viewers`)).result).toHaveLength(1)
  expect((await nabila('GET', `${path}/reactions`)).result).toMatchObject([
    { user_id: 'u-tanvir', reaction_type: 'SAD' },
  ])

  expect((await tanvir('DELETE', path)).status).toBe(403)
  expect((await nabila('DELETE', path)).status).toBe(200)
  expect((await tanvir('POST', `${path}/view`, {})).status).toBe(404)
})

test('a story that is incomplete or not allowed is refused', async () => {
  const nabila = await client.signIn('u-nabila')
  // Each entry changes the valid form in one respect, so the status can be traced to it.
  const refused: [Record<string, string>, number][] = [
    [{ content: '  ' }, 400],
    [{ type: 'PHOTO' }, 400],
    [{ type: 'VIDEO', uploadSessionIds: '["none"]' }, 400],
    [{ pageId: '302' }, 403],
    [{ musicId: '9999' }, 404],
  ]
  for (const [fields, status] of refused)
    expect((await nabila('POST', '/stories', storyForm(fields))).status).toBe(status)
})
