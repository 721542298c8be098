import { randomBytes } from 'node:crypto'
import type { ServerResponse } from 'node:http'
import { writeReply } from '../frame/addresses'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { pushTokensOf } from '../world/pushTokens'
import type { PushMessage } from '../world/world'

/** A phone that gets push messages. `waiting`: the latest ones sent while it was not connected. */
type Receiver = { streams: Set<ServerResponse>; waiting: string[]; origin: string }

const mostWaiting = 100

/** Fakes the push service. Its tokens stay valid when the server's data is reset. */
export function registerPush(server: Frame) {
  const receivers = new Map<string, Receiver>()

  const deliver = (receiver: Receiver, message: PushMessage) => {
    const event = `data: ${writeReply(message, receiver.origin)}\n\n`
    if (receiver.streams.size === 0)
      receiver.waiting = [...receiver.waiting, event].slice(-mostWaiting)
    for (const stream of receiver.streams) stream.write(event)
  }
  server.outside.push = (world, person, message) => {
    for (const token of pushTokensOf(world).of(person.id)) {
      const receiver = receivers.get(token)
      if (receiver) deliver(receiver, message)
    }
  }

  server.http.post('/push/tokens', async () => {
    const token = `push-${randomBytes(16).toString('hex')}`
    receivers.set(token, { streams: new Set(), waiting: [], origin: '' })
    return { token }
  })

  server.http.get('/push/stream', (request, reply) => {
    const receiver = receivers.get((request.query as { token?: string }).token ?? '')
    if (!receiver) throw new Refusal(404, 'This phone is not registered.')
    reply.hijack()
    const stream = reply.raw
    stream.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store' })
    receiver.origin = `http://${request.headers.host ?? 'localhost'}`
    receiver.streams.add(stream)
    stream.write(`: connected\n\n${receiver.waiting.join('')}`)
    receiver.waiting = []
    request.raw.on('close', () => receiver.streams.delete(stream))
  })
}
