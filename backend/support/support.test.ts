/*
 * Tests support tickets over HTTP, both as their owner and as staff, who use the control route
 * instead of a signed-in call. The server is shared and reset before each test, so each starts
 * with the four sample tickets: 1 and 2 closed, 3 and 4 open.
 */
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(() => client.reset())
afterAll(() => client.close())

type Fields = Record<string, string | string[]>

/** A ticket form as the app sends it. A list of file types becomes one file for each entry. */
function ticket(fields: Fields) {
  const form = new FormData()
  const all: Fields = { tag: 'OTHER', description: 'Help', ...fields }
  for (const [name, value] of Object.entries(all)) {
    // `set` replaces a field, while `append` lets several files share one name. The content is
    // always "x", as only the declared type matters to the check.
    if (typeof value === 'string') form.set(name, value)
    else for (const type of value) form.append(name, new Blob(['x'], { type }), 'a file')
  }
  return form
}

const photos = (count: number) => Array.from({ length: count }, () => 'image/jpeg')

test('a ticket is answered, written to and closed', async () => {
  const nabila = await client.signIn('u-nabila')
  // Keeps the order of the reply, so the expectations below also test that the newest ticket comes
  // first.
  const listIds = async (status: string) =>
    (await nabila('GET', `/support/tickets?status=${status}`)).result.map(
      ({ id }: { id: number }) => id,
    )
  const files = { photos: photos(2), video: ['video/mp4'] }
  const { result: created } = await nabila('POST', '/support/tickets', ticket(files))
  expect(created).toMatchObject({ status: 'PENDING', notes: [] })
  expect(created.mediaUrls).toHaveLength(2)
  expect((await fetch(created.videoUrl)).status).toBe(200)

  const note = (message: string) =>
    nabila('POST', `/support/tickets/${created.id}/notes`, { message })
  // `last` has to reach the ticket just created, so no other ticket may be added in between.
  const staff = (fields: object) => client.send('PATCH', '/control/records/ticket/last', fields)
  // Changes the status and adds a note in one edit; the note must come out as one by the staff.
  await staff({ status: 'IN_PROGRESS', note: 'Which phone?' })
  // The new ticket is in progress by now, yet still belongs to the open ones listed under
  // "PENDING".
  expect(await listIds('PENDING')).toEqual([created.id, 4, 3])
  expect((await note('An old one')).result.notes).toMatchObject([
    { isStaff: true, message: 'Which phone?' },
    { isStaff: false, message: 'An old one' },
  ])

  await staff({ status: 'CLOSED' })
  // Once closed, the ticket refuses notes from its owner and moves to the "RESOLVED" list.
  expect((await note('Hello?')).status).toBe(400)
  expect(await listIds('PENDING')).toEqual([4, 3])
  expect(await listIds('RESOLVED')).toEqual([created.id, 2, 1])
})

test('nobody reads or answers the ticket of somebody else', async () => {
  const tanvir = await client.signIn('u-tanvir')
  expect((await tanvir('GET', '/support/tickets')).result).toEqual([])
  // Ticket 4 exists and is open, so the 404 comes from the owner check alone.
  expect((await tanvir('POST', '/support/tickets/4/notes', { message: 'Hi' })).status).toBe(404)
})

test('a ticket with missing fields, or too many or wrong files, is refused', async () => {
  const nabila = await client.signIn('u-nabila')
  // Each entry spoils one field of a valid form; six photos are one more than allowed.
  const refused: Fields[] = [
    { tag: 'LOVE' },
    { description: '  ' },
    { photos: photos(6) },
    { photos: ['video/mp4'] },
    { video: ['text/html'] },
  ]
  for (const fields of refused)
    expect((await nabila('POST', '/support/tickets', ticket(fields))).status).toBe(400)
  // Still the four samples, so none of the refused forms was stored.
  expect((await nabila('GET', '/support/tickets')).result).toHaveLength(4)
})
