/*
 * Tests file serving over real HTTP, with one server shared by all the tests: byte ranges, the
 * content type of uploaded pages and scripts, and the sizes of the sample photos. Uploads are sent
 * by a signed-in person, then fetched by the returned URL without signing in.
 */
import { startTestServer, type TestServer } from '../testClient'
import { photo, photoNames } from './catalogue'
import { readPixelSize } from './sizes'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
afterAll(() => client.close())

// Each digit of the ten-byte file equals its offset, so `part` shows which bytes came back.
// `bytes=-3` asks for the last three: 10 - 3 = 7, so 7-9. `bytes=4-2` runs backwards and is
// ignored, which gives the whole file.
test.each`
  range           | status | part            | named
  ${undefined}    | ${200} | ${'0123456789'} | ${null}
  ${'bytes=2-4'}  | ${206} | ${'234'}        | ${'bytes 2-4/10'}
  ${'bytes=7-'}   | ${206} | ${'789'}        | ${'bytes 7-9/10'}
  ${'bytes=8-99'} | ${206} | ${'89'}         | ${'bytes 8-9/10'}
  ${'bytes=-3'}   | ${206} | ${'789'}        | ${'bytes 7-9/10'}
  ${'bytes=10-'}  | ${416} | ${''}           | ${'bytes */10'}
  ${'bytes=4-2'}  | ${200} | ${'0123456789'} | ${null}
`(
  'a request for the range "$range" of a video gets status $status',
  async ({ range, status, part, named }) => {
    const nabila = await client.signIn('u-nabila')
    const form = new FormData()
    form.set('file', new File(['0123456789'], 'a.mp4', { type: 'video/mp4' }))
    const { url } = (await nabila('POST', '/upload', form)).result
    const response = await fetch(url, { headers: range ? { range } : {} })
    expect([response.status, await response.text()]).toEqual([status, part])
    expect(response.headers.get('content-range')).toBe(named)
    // Sent without a range, so it expects 200 and the full length in every row, even the one that
    // gets 416.
    const head = await fetch(url, { method: 'HEAD' })
    expect([head.status, head.headers.get('content-length')]).toEqual([200, '10'])
  },
)

test('an uploaded page never runs on the origin of the app', async () => {
  const nabila = await client.signIn('u-nabila')
  // None of these types is in the `extensions` table of uploads, so each must come back as plain
  // bytes.
  for (const type of ['text/html', 'image/svg+xml', 'text/javascript']) {
    const form = new FormData()
    form.set('file', new File(['<script>alert(1)</script>'], 'a.html', { type }))
    const { url } = (await nabila('POST', '/upload', form)).result
    const { headers } = await fetch(url)
    expect(headers.get('content-type')).toBe('application/octet-stream')
    expect(headers.get('x-content-type-options')).toBe('nosniff')
  }
})

test('all sample photos exist, in the sizes that the catalogue lists', async () => {
  for (const name of photoNames) {
    const { url, width, height } = photo(name)
    const file = Buffer.from(await (await fetch(client.server.address + url)).arrayBuffer())
    // The name is on both sides so that a failure tells which photo is wrong. If no size is found,
    // width and height are absent and the comparison fails.
    expect({ name, ...readPixelSize(file) }).toEqual({ name, width, height })
  }
})
