/*
 * Starts a real server for a test file and returns functions that call it over HTTP. Everything
 * goes through `send`, which encodes the body and unpacks the reply; `signIn` and `call` add the
 * API prefix, and `signIn` also the token. Push messages are read from their own stream. The test
 * file has to call `close` when it is done.
 */
import { deviceSignature } from './frame/encryption'
import { type RunningServer, startServer } from './server'

const passphrases = { client: 'A'.repeat(43), server: 'B'.repeat(43) }

// biome-ignore lint/suspicious/noExplicitAny: tests read replies of every shape
type Body = any
type Result = { status: number; body: Body; result: Body }
type Phone = { id: string; name: string }

/**
 * The id and time that are signed must be the ones sent. The fixed default time gives the same
 * signature on every run.
 */
export const deviceHeaders = ({ id, name }: Phone, time = '1700000000000') => ({
  'x-device-id': id,
  'x-device-name': name,
  'x-device-timestamp': time,
  'x-device-signature': deviceSignature(id, time, passphrases.client),
})

/** Starts a server for one test file, with functions that call it. */
export async function startTestServer() {
  const server: RunningServer = await startServer({ passphrases, posts: 20 })

  async function send(
    method: string,
    path: string,
    body?: unknown,
    headers: Record<string, string | undefined> = {},
  ): Promise<Result> {
    // A form gets no content type here, because fetch has to write it together with the multipart
    // boundary.
    const isForm = body instanceof FormData
    // Headers set to `undefined` are dropped, so a test can leave one out, even the default
    // content type.
    const allHeaders = Object.entries({
      ...(body !== undefined && !isForm && { 'content-type': 'application/json' }),
      ...headers,
    }).filter((header): header is [string, string] => header[1] !== undefined)
    const response = await fetch(server.address + path, {
      method,
      headers: allHeaders,
      body: isForm || body === undefined ? (body as FormData | undefined) : JSON.stringify(body),
    })
    const text = await response.text()
    // An empty or non-JSON reply stays text, and `result` is then `undefined`.
    const isJson = response.headers.get('content-type')?.includes('json')
    const parsed = isJson && text ? JSON.parse(text) : text
    return { status: response.status, body: parsed, result: parsed?.responseObject }
  }

  /** Signs a person in without a password and returns a function that makes their calls. */
  async function signIn(person: string) {
    const { result } = await send('POST', '/control/sign-in', { person })
    const authorization = `Bearer ${result.token}`
    const call = (method: string, path: string, body?: unknown) =>
      send(method, `/api/v1${path}`, body, { authorization })
    // The token is attached to the function for tests that build a request themselves.
    return Object.assign(call, { token: result.token as string })
  }

  /** The push messages that this phone gets within 150 ms, including those queued for it before. */
  async function readPushMessages(token: string) {
    const abortController = new AbortController()
    const url = `${server.address}/push/stream?token=${token}`
    const response = await fetch(url, { signal: abortController.signal })
    const reader = response.body?.getReader()
    let text = ''
    setTimeout(() => abortController.abort(), 150)
    for (;;) {
      // The abort makes the waiting read fail; the catch turns that into `undefined`, which ends
      // the loop and keeps the text read so far.
      const chunk = await reader?.read().catch(() => undefined)
      if (!chunk || chunk.done) break
      text += Buffer.from(chunk.value).toString()
    }
    // Parsed only after the loop, as one message may arrive split over two chunks.
    return [...text.matchAll(/^data: (.*)$/gm)].map(([, data]) => JSON.parse(data as string))
  }

  return {
    server,
    send,
    signIn,
    readPushMessages,
    call: (method: string, path: string, body?: unknown, headers?: Record<string, string>) =>
      send(method, `/api/v1${path}`, body, headers),
    reset: () => send('POST', '/control/reset', {}),
    close: () => server.close(),
  }
}

export type TestServer = Awaited<ReturnType<typeof startTestServer>>
