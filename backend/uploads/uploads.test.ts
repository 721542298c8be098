import { startTestServer, type TestServer } from '../testClient'

let test_: TestServer
beforeAll(async () => {
  test_ = await startTestServer()
})
afterAll(() => test_.close())

test('a video is uploaded in chunks, can be posted once, and is visible to others after processing', async () => {
  await test_.send('PATCH', '/control/records/world/1', { videoSeconds: 0.3 })
  const [nabila, tanvir] = [await test_.as('u-nabila'), await test_.as('u-tanvir')]
  const film = Buffer.alloc(300_000, 7)
  const about = { fileName: 'rain.mp4', mimeType: 'video/mp4', fileSize: film.length }
  const { sessionId, chunkSize } = (await nabila('POST', '/upload/sessions', about)).result

  const sendPart = async (from: number, to: number) => {
    const reply = await fetch(`${test_.server.address}/api/v1/upload/sessions/${sessionId}`, {
      method: 'PATCH',
      headers: {
        authorization: `Bearer ${nabila.token}`,
        'content-type': 'application/octet-stream',
        'upload-offset': String(from),
      },
      body: film.subarray(from, to),
    })
    return { status: reply.status, ...(await reply.json()) }
  }
  const post = (call: { token: string }) => {
    const form = new FormData()
    form.set('uploadSessionIds', JSON.stringify([sessionId]))
    return test_.send('POST', '/api/v2/posts', form, { authorization: `Bearer ${call.token}` })
  }

  await sendPart(0, chunkSize)
  expect((await post(nabila)).status).toBe(400)
  expect((await nabila('POST', `/upload/sessions/${sessionId}/complete`, about)).status).toBe(409)
  // Sends the first part again, as after a lost response.
  expect(await sendPart(0, chunkSize)).toMatchObject({
    status: 409,
    responseObject: { currentOffset: chunkSize },
  })
  await sendPart(chunkSize, film.length)
  await nabila('POST', `/upload/sessions/${sessionId}/complete`, about)

  expect((await tanvir('GET', `/upload/sessions/${sessionId}`)).status).toBe(404)
  expect((await post(tanvir)).status).toBe(400)
  const { result } = await post(nabila)
  expect((await post(nabila)).status).toBe(400)
  expect(result).toMatchObject({ post_type: 'FEELS', media_processing_status: 'PROCESSING' })
  expect([result.media_url, result.media[0].media_url]).toEqual([undefined, undefined])
  expect((await tanvir('GET', `/posts/${result.post_id}`)).status).toBe(404)

  await new Promise((resolve) => setTimeout(resolve, 400))
  const ready = (await tanvir('GET', `/posts/${result.post_id}`)).result
  const served = await fetch(ready.media_url)
  expect(served.headers.get('content-type')).toBe('video/mp4')
  expect(Buffer.from(await served.arrayBuffer()).equals(film)).toBe(true)
})
