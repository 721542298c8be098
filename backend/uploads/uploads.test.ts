/*
 * Follows one video from its upload session to the finished post, with a second person trying to
 * interfere or watch along the way. The steps depend on each other and on the time the server
 * takes for processing, so their order matters. With a single test there is no reset.
 */
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
beforeAll(async () => {
  client = await startTestServer()
})
afterAll(() => client.close())

test('a video is uploaded in chunks, can be posted once, and is visible to others after processing', async () => {
  // Sets the video time to 0.3 seconds; the wait of 400 ms further down has to stay longer than
  // this.
  await client.send('PATCH', '/control/records/world/1', { videoSeconds: 0.3 })
  const [nabila, tanvir] = [await client.signIn('u-nabila'), await client.signIn('u-tanvir')]
  // Larger than one chunk of 262,144 bytes, so a second one with the remaining 37,856 is needed.
  const video = Buffer.alloc(300_000, 7)
  const fileInfo = { fileName: 'rain.mp4', mimeType: 'video/mp4', fileSize: video.length }
  const { sessionId, chunkSize } = (await nabila('POST', '/upload/sessions', fileInfo)).result

  const sendChunk = async (start: number, end: number) => {
    // Calls fetch directly, because `send` would turn the bytes into JSON.
    const response = await fetch(`${client.server.address}/api/v1/upload/sessions/${sessionId}`, {
      method: 'PATCH',
      headers: {
        authorization: `Bearer ${nabila.token}`,
        'content-type': 'application/octet-stream',
        'upload-offset': String(start),
      },
      body: video.subarray(start, end),
    })
    return { status: response.status, ...(await response.json()) }
  }
  // Posts use v2 of the API, while the function from signIn puts v1 before each path.
  const post = (call: { token: string }) => {
    const form = new FormData()
    form.set('uploadSessionIds', JSON.stringify([sessionId]))
    return client.send('POST', '/api/v2/posts', form, { authorization: `Bearer ${call.token}` })
  }

  await sendChunk(0, chunkSize)
  expect((await post(nabila)).status).toBe(400)
  expect((await nabila('POST', `/upload/sessions/${sessionId}/complete`, fileInfo)).status).toBe(
    409,
  )
  // Sends the first part again, as after a lost response.
  expect(await sendChunk(0, chunkSize)).toMatchObject({
    status: 409,
    responseObject: { currentOffset: chunkSize },
  })
  await sendChunk(chunkSize, video.length)
  await nabila('POST', `/upload/sessions/${sessionId}/complete`, fileInfo)

  expect((await tanvir('GET', `/upload/sessions/${sessionId}`)).status).toBe(404)
  // The refused attempt must not use up the session, since its owner posts it next; her own second
  // attempt then fails.
  expect((await post(tanvir)).status).toBe(400)
  const { result } = await post(nabila)
  expect((await post(nabila)).status).toBe(400)
  expect(result).toMatchObject({ post_type: 'FEELS', media_processing_status: 'PROCESSING' })
  expect([result.media_url, result.media[0].media_url]).toEqual([undefined, undefined])
  // During processing the post is hidden from others, and its author gets it without URLs.
  expect((await tanvir('GET', `/posts/${result.post_id}`)).status).toBe(404)

  await new Promise((resolve) => setTimeout(resolve, 400))
  const ready = (await tanvir('GET', `/posts/${result.post_id}`)).result
  const served = await fetch(ready.media_url)
  expect(served.headers.get('content-type')).toBe('video/mp4')
  // A lost chunk, or the repeated one stored twice, would change the length and fail here.
  expect(Buffer.from(await served.arrayBuffer()).equals(video)).toBe(true)
})
