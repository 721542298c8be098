/*
 * Hands out push tokens and delivers messages over server-sent event streams. A phone first asks
 * for a token, then opens a stream with it. `sendPush` looks up a person's tokens in the state and
 * passes the message to each receiver known here, which either writes it to the open streams or
 * queues it.
 */
import { randomBytes } from 'node:crypto'
import type { ServerResponse } from 'node:http'
import type { ApiServer } from '../frame/apiServer'
import { HttpError } from '../frame/httpError'
import { toJsonWithFullUrls } from '../frame/urls'
import { pushTokensOf } from '../state/pushTokens'
import type { PushMessage } from '../state/serverState'

/** A phone that gets push messages. `queued`: the latest ones sent while it was not connected. */
type Receiver = { streams: Set<ServerResponse>; queued: string[]; origin: string }

/**
 * When the queue is full, the oldest message is dropped.
 */
const maxQueued = 100

/** Fakes the push service. Its tokens stay valid when the server's data is reset. */
export function registerPushService(server: ApiServer) {
  const receivers = new Map<string, Receiver>()

  const sendTo = (receiver: Receiver, message: PushMessage) => {
    const event = `data: ${toJsonWithFullUrls(message, receiver.origin)}\n\n`
    if (receiver.streams.size === 0) receiver.queued = [...receiver.queued, event].slice(-maxQueued)
    for (const stream of receiver.streams) stream.write(event)
  }
  server.services.sendPush = (state, person, message) => {
    for (const token of pushTokensOf(state).tokensOf(person.id)) {
      const receiver = receivers.get(token)
      if (receiver) sendTo(receiver, message)
    }
  }

  server.http.post('/push/tokens', async () => {
    const token = `push-${randomBytes(16).toString('hex')}`
    receivers.set(token, { streams: new Set(), queued: [], origin: '' })
    return { token }
  })

  server.http.get('/push/stream', (request, reply) => {
    const receiver = receivers.get((request.query as { token?: string }).token ?? '')
    if (!receiver) throw new HttpError(404, 'This phone is not registered.')
    // Fastify leaves the response to this code from here on, so the 404 above has to be thrown
    // first.
    reply.hijack()
    const stream = reply.raw
    stream.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store' })
    receiver.origin = `http://${request.headers.host ?? 'localhost'}`
    receiver.streams.add(stream)
    // Nothing is awaited between adding the stream and clearing the queue, so no message can be
    // lost or overtake the queued ones. The line starting with a colon is a comment that event
    // stream clients ignore.
    stream.write(`: connected\n\n${receiver.queued.join('')}`)
    receiver.queued = []
    // Once the last stream is gone, `sendTo` queues again.
    request.raw.on('close', () => receiver.streams.delete(stream))
  })
}
