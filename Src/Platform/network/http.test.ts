import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { appendFile, saveBlob } from '../files/files.web'
import { type HttpRequest, send } from './http'

/** Replies to a request whose body has been read. Each test sets its own. */
let respond: (request: IncomingMessage, response: ServerResponse, body: string) => void
let server: Server
let url: string

beforeAll(async () => {
  server = createServer(async (request, response) => {
    response.setHeader('access-control-allow-origin', '*')
    response.setHeader('access-control-allow-headers', '*')
    response.setHeader('access-control-allow-methods', '*')
    if (request.method === 'OPTIONS') return response.end()
    const chunks: Buffer[] = []
    for await (const chunk of request) chunks.push(chunk)
    respond(request, response, Buffer.concat(chunks).toString())
  })
  await new Promise<void>((resolve) => server.listen(0, resolve))
  url = `http://localhost:${(server.address() as AddressInfo).port}/`
})

afterAll(() => {
  server.closeAllConnections()
  server.close()
})

const get = (options: Partial<HttpRequest> = {}) => send({ method: 'GET', url, ...options })

it('gives any status as a reply, with its text', async () => {
  respond = (_, response) => response.writeHead(503).end('{"message":"পরে চেষ্টা করুন"}')
  expect(await get()).toEqual({ status: 503, text: '{"message":"পরে চেষ্টা করুন"}', url })
})

it('reports a lost connection and a timeout with the message that retries look for', async () => {
  jest.spyOn(console, 'error').mockImplementation()
  respond = (request) => request.socket.destroy()
  // Short timeouts, here and below: jsdom does not stop the timer of a failed request.
  await expect(get({ timeoutMs: 400 })).rejects.toThrow('Network request failed')
  respond = () => {}
  await expect(get({ timeoutMs: 60 })).rejects.toMatchObject({
    kind: 'timeout',
    message: 'Network request failed',
  })
})

it('ends at once when it is aborted, before and during the exchange', async () => {
  const abort = new AbortController()
  respond = () => abort.abort()
  const aborted = get({ signal: abort.signal, timeoutMs: 400 })
  await expect(aborted).rejects.toMatchObject({ kind: 'aborted' })
  respond = () => fail('Nothing may be sent')
  await expect(get({ signal: abort.signal })).rejects.toMatchObject({ kind: 'aborted' })
})

it.each<[string, Partial<HttpRequest>]>([
  ['no web address', { url: 'file:///etc/passwd' }],
  ['a header that is not ASCII', { headers: { 'X-Name': 'আম' } }],
  ['a file that is gone', { body: { fileUrl: 'file:///caches/0/gone', offset: 0, length: 1 } }],
])('refuses what cannot be sent: %s', async (_, faulty) => {
  respond = () => fail('Nothing may be sent')
  await expect(get({ method: 'POST', ...faulty })).rejects.toMatchObject({ kind: 'unsent' })
})

it('sends texts, forms with files, and parts of files', async () => {
  const file = saveBlob(new Blob(['0123456789'], { type: 'video/mp4' }), 'clip.mp4')
  const form = new FormData()
  form.append('caption', 'নমস্কার')
  appendFile(form, 'clip', { uri: file, type: 'video/mp4', name: 'clip.mp4' })
  respond = ({ headers }, response, body) => response.end(`${headers['content-type']}\n${body}`)
  const post = async (body: HttpRequest['body']) => (await get({ method: 'POST', body })).text

  expect(await post('{"a":1}')).toBe('application/json\n{"a":1}')
  expect(await post({ fileUrl: file, offset: 4, length: 3 })).toBe('application/octet-stream\n456')

  const sent = await post(form)
  expect(sent).toMatch(/name="caption"\r\n\r\nনমস্কার/)
  expect(sent).toMatch(
    /name="clip"; filename="clip.mp4"\r\nContent-Type: video\/mp4\r\n\r\n0123456789/,
  )
})
