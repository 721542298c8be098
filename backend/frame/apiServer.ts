/*
 * Receives every request, hands it to the handler of a feature and wraps what comes back into one
 * reply format. The request hook comes first and may answer in place of the handler if a simulated
 * fault strikes. After that a call passes through device check, session, body and handler; results
 * and errors both leave through `send`, which completes addresses and encrypts where asked. A
 * fault that strikes later is remembered per request, so the handler step and the send hook can
 * find it. All data lives in `state`, which a reset replaces as a whole, so long-lived code must
 * read it anew.
 */
import multipart from '@fastify/multipart'
import Fastify, {
  type FastifyInstance,
  type FastifyReply,
  type FastifyRequest,
  type HTTPMethods,
} from 'fastify'
import { peopleOf } from '../state/people'
import { type SampleDataOptions, ServerState, type Services } from '../state/serverState'
import { sessionsOf } from '../state/sessions'
import { Call, type Device } from './call'
import { runWithDelayedEffects } from './delay'
import {
  decrypt,
  deviceSignature,
  encrypt,
  isSameSecret,
  requestKeyId,
  responseKeyId,
} from './encryption'
import { type Fault, Faults } from './faults'
import { type Fields, maxFileBytes, readForm, readJson, type SentFile } from './forms'
import { HandlerResult, HttpError } from './httpError'
import { roomOf, Sockets } from './sockets'
import { Staff } from './staff'
import { originOf, toJsonWithFullUrls } from './urls'

export type Passphrases = { client: string; server: string }

type Handler = (call: Call) => unknown
type CallOptions = {
  /** Guests may make this call too. An expired access token is still refused. */
  allowsGuests?: boolean
  /** Ignores the access token: signing in must work even if an expired one is sent. */
  ignoresToken?: boolean
  /** The body is neither a form nor JSON: the handler reads its bytes from `call.request.body`. */
  hasRawBody?: boolean
}

/**
 * Files under these paths can be loaded by pages of any origin; other paths get no such header
 * here.
 */
const openToAnyOrigin = /^\/(media|tiles|geo|gifs|landing|uploads)\//

/**
 * The server that all features add their calls to: each exports `register(server: ApiServer)`.
 * The path "/posts" is served as /api/v1/posts, "v2/posts" as /api/v2/posts.
 */
export class ApiServer {
  readonly http: FastifyInstance
  readonly faults = new Faults()
  readonly sockets: Sockets
  /** The kinds of records that can be edited under /control/records. */
  readonly staff = new Staff()
  /** Functions that features share. Some are placeholders until a feature replaces them. */
  readonly services: Services
  state: ServerState
  /**
   * Links the hook that picks a fault with the later steps that act on it. Being weak, it lets go
   * of an entry together with its request.
   */
  private readonly faultByRequest = new WeakMap<FastifyRequest, Fault>()

  constructor(
    private readonly passphrases: Passphrases,
    private readonly options: SampleDataOptions,
  ) {
    // `forceCloseConnections` lets `close()` end connections that are still open instead of
    // waiting for them.
    this.http = Fastify({
      bodyLimit: maxFileBytes,
      forceCloseConnections: true,
      routerOptions: { ignoreTrailingSlash: true, maxParamLength: 500 },
    })
    // Passed as a function because a reset replaces the state; a direct reference would keep
    // pointing at the old one.
    this.sockets = new Sockets(this.http.server, () => this.state)
    // Must exist before the state, which receives it. The same object is handed on at each reset,
    // so functions that features have put in stay in place.
    this.services = {
      saveMedia: (_state, file) => `/media/missing/${encodeURIComponent(file.name)}`,
      sendPush: () => undefined,
      findGoogleAccount: () => undefined,
      countPosts: () => 0,
      emit: (...event) => this.sockets.emit(...event),
      isConnected: (person) => this.sockets.countConnections(roomOf.person(person.id)) > 0,
      disconnect: (person, deviceId) => this.sockets.disconnect(person, deviceId),
    }
    this.state = new ServerState(options, this.services)

    // The size of a single text field is limited to 1 MiB, apart from the limit for files.
    const limits = { fileSize: maxFileBytes, fieldSize: 1024 * 1024, files: 20, parts: 200 }
    this.http.register(multipart, { limits })
    // Drops Fastify's own JSON parser, so that bodies arrive as bytes and `readBody` can decrypt
    // them first. The multipart plugin loads only after this code has run, so its parser is not
    // removed here.
    this.http.removeAllContentTypeParsers()
    this.http.addContentTypeParser('*', { parseAs: 'buffer' }, (_request, body, done) =>
      done(null, body),
    )
    this.http.addHook('onRequest', (request, reply) => this.onRequest(request, reply))
    this.http.addHook('onSend', (request, reply, payload) => this.onSend(request, reply, payload))
    this.http.setErrorHandler((error, request, reply) => this.sendError(request, reply, error))
  }

  /**
   * Resets all data and faults. This also signs everybody out. By default, `posts` stays as it is
   * and `chats` is that of the start.
   */
  reset({
    posts = this.state.options.posts,
    chats = this.options.chats,
  }: Partial<SampleDataOptions> = {}) {
    // Timers belong to the state that is about to be dropped, so they are cancelled while it can
    // still be reached.
    this.state.cancelTimers()
    this.faults.clear()
    this.sockets.disconnectAll()
    this.state = new ServerState({ posts, chats }, this.services)
  }

  get(path: string, ...args: [Handler] | [CallOptions, Handler]) {
    this.add('GET', path, ...args)
  }
  post(path: string, ...args: [Handler] | [CallOptions, Handler]) {
    this.add('POST', path, ...args)
  }
  put(path: string, ...args: [Handler] | [CallOptions, Handler]) {
    this.add('PUT', path, ...args)
  }
  patch(path: string, ...args: [Handler] | [CallOptions, Handler]) {
    this.add('PATCH', path, ...args)
  }
  delete(path: string, ...args: [Handler] | [CallOptions, Handler]) {
    this.add('DELETE', path, ...args)
  }

  /** Adds a call under /control. It needs no access token, but refuses pages of other origins. */
  control(method: HTTPMethods, path: string, handler: Handler) {
    this.http.route({
      method,
      url: `/control${path}`,
      handler: (request, reply) => {
        const { origin, host } = request.headers
        const fetchSite = request.headers['sec-fetch-site'] ?? 'none'
        // Refuse other host names: a foreign site's domain could resolve to this machine.
        const isLocal = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/i.test(host ?? '')
        const isSameOrigin = isLocal && (origin === undefined || origin === `http://${host}`)
        // Without `sec-fetch-site` the value counts as "none"; "cross-site" and "same-site" are
        // refused.
        if (!isSameOrigin || !['none', 'same-origin'].includes(String(fetchSite)))
          throw new HttpError(403, 'The controls are for this origin only.')
        return this.handleCall(request, reply, { ignoresToken: true }, handler)
      },
    })
  }

  private add(method: HTTPMethods, path: string, ...args: [Handler] | [CallOptions, Handler]) {
    // A single argument is the handler. Without options, the call requires a signed-in person.
    const [options, handler] = args.length === 1 ? [{}, args[0]] : args
    this.http.route({
      method,
      url: path.startsWith('v2/') ? `/api/${path}` : `/api/v1${path}`,
      exposeHeadRoute: false,
      handler: (request, reply) => this.handleCall(request, reply, options, handler),
    })
  }

  /** Runs a call. Fault "hold" delays its effects; "bare" leaves nested data out of the result. */
  private async handleCall(
    request: FastifyRequest,
    reply: FastifyReply,
    options: CallOptions,
    handler: Handler,
  ) {
    // The device is checked before the token, so a wrong signature answers 400 even if the token
    // has expired too.
    const device = this.readDevice(request)
    const session = options.ignoresToken ? undefined : this.findSession(request)
    const viewer = session && peopleOf(this.state).get(session.personId)
    if (!viewer && !options.allowsGuests && !options.ignoresToken)
      throw new HttpError(401, 'Please sign in first')

    // Kept before the body is awaited: if a reset happens meanwhile, the call goes on with the
    // state in which its viewer was found, not with a mix of two.
    const state = this.state
    const { fields, files } = options.hasRawBody
      ? { fields: {}, files: [] }
      : await this.readBody(request)
    // A body field wins over a query parameter of the same name.
    const allFields = { ...(request.query as Fields), ...fields }
    const call = new Call(state, request, reply, viewer, session, device, allFields, files)
    const fault = this.faultByRequest.get(request)
    const result =
      fault?.do === 'hold'
        ? await runWithDelayedEffects(fault.delayMs ?? 0, () => handler(call))
        : await handler(call)
    // The handler may have replied by itself, for example with a file. Returning `reply` tells
    // Fastify that nothing more is to be sent.
    if (reply.sent) return reply

    // A plain result is wrapped, so both kinds are read in the same way below.
    const { responseObject: fullObject, extras } =
      result instanceof HandlerResult ? result : new HandlerResult(result)
    const responseObject = fault?.do === 'bare' ? withoutNestedData(fullObject) : fullObject
    const { message = 'Done', topLevelFields = {} } = extras
    // These fields stand beside `responseObject`, such as `hasMore` for a list of sounds. They are
    // spread last and would replace a standard field of the same name.
    return this.send(request, reply, { success: true, message, responseObject, ...topLevelFields })
  }

  /** The session of the access token, if one was sent. Answers 401 if the token is not valid. */
  private findSession(request: FastifyRequest) {
    // No token means a guest, while a token that is unknown or expired is refused, also where
    // guests are allowed.
    const token = readToken(request)
    if (!token) return undefined
    const session = sessionsOf(this.state).findByToken(token)
    if (!session) throw new HttpError(401, 'Token expired')
    return session
  }

  private readDevice(request: FastifyRequest): Device | undefined {
    const [id, name, time, signature] = ['id', 'name', 'timestamp', 'signature'].map((field) =>
      String(request.headers[`x-device-${field}`] ?? ''),
    )
    // The device is optional, but whoever names one must also send a matching signature over its
    // id and timestamp.
    if (!id) return undefined
    const expected = deviceSignature(id, time ?? '', this.passphrases.client)
    if (!isSameSecret(signature ?? '', expected))
      throw new HttpError(400, 'This device could not be recognised.')
    return { id, name: name || 'Unknown device' }
  }

  private async readBody(request: FastifyRequest): Promise<{ fields: Fields; files: SentFile[] }> {
    if (request.isMultipart()) return readForm(request)
    const text = Buffer.isBuffer(request.body) ? request.body.toString('utf8') : ''
    const body = readJson(text)
    // GET requests, and some DELETE requests, have no body to decrypt.
    const hasNoBody = request.method === 'GET' || (request.method === 'DELETE' && !text)
    // The JSON of an encrypted request is just an envelope; the real fields are JSON again, inside
    // the decrypted text.
    if (!isEncrypted(request) || hasNoBody) return { fields: body, files: [] }
    return { fields: readJson(decrypt(body, requestKeyId, this.passphrases.client)), files: [] }
  }

  private send(request: FastifyRequest, reply: FastifyReply, body: Record<string, unknown>) {
    // Addresses are completed before encryption, as the text cannot be changed afterwards.
    const text = toJsonWithFullUrls(body, originOf(request.headers))
    reply.type('application/json; charset=utf-8').header('cache-control', 'no-store')
    // Errors and most simulated replies come through here too, so an app that asked for encryption
    // can read them in the same way.
    if (!isEncrypted(request)) return reply.send(text)
    const encrypted = encrypt(text, responseKeyId, this.passphrases.server)
    return reply.send(JSON.stringify({ encrypted: true, ...encrypted }))
  }

  private sendError(request: FastifyRequest, reply: FastifyReply, error: unknown) {
    // An undefined `responseObject` disappears when the reply is turned into JSON.
    const { status, message, responseObject } = toHttpError(error)
    return this.send(request, reply.code(status), { success: false, message, responseObject })
  }

  /** Runs before every request: sets the CORS headers and starts simulated faults. */
  private async onRequest(request: FastifyRequest, reply: FastifyReply) {
    const path = pathOf(request)
    if (openToAnyOrigin.test(path)) {
      reply.header('access-control-allow-origin', '*')
      if (request.method === 'OPTIONS')
        return reply.code(204).header('access-control-allow-headers', '*').send()
    }
    // Faults never strike the controls, so they can still be listed and cleared.
    if (path.startsWith('/control/')) return undefined

    // A bad token is not refused here, it only means that no person is known; `handleCall` refuses
    // it later if the call needs it.
    const session = sessionsOf(this.state).findByToken(readToken(request))
    const person = session && peopleOf(this.state).find(session.personId)
    const fault = this.faults.triggerFault(request.method, path, person)
    if (!fault) return undefined
    // Stored before the kinds are told apart: "hold" and "bare" are read by `handleCall`, "late"
    // and "lost" by `onSend`.
    this.faultByRequest.set(request, fault)
    const { message } = fault
    // A reply sent from this hook ends the request, so the handler does not run and the data stays
    // unchanged.
    if (fault.do === 'html')
      return reply.type('text/html').send('<!doctype html><html><h1>Welcome</h1></html>')
    if (fault.do === 'refuse') return this.send(request, reply, { success: false, message })
    // The kinds that act later let the request go on as usual.
    if (fault.do !== 'status') return undefined
    reply.code(fault.status ?? 500)
    if (message !== undefined) return this.send(request, reply, { success: false, message })
    // Text goes out as it is, and a missing body gives an empty reply.
    if (typeof fault.body !== 'object') return reply.send(fault.body)
    return this.send(request, reply, fault.body as Record<string, unknown>)
  }

  /**
   * Runs once the reply is ready, so for "late" and "lost" the handler has already done its work.
   */
  private async onSend(request: FastifyRequest, reply: FastifyReply, payload: unknown) {
    const fault = this.faultByRequest.get(request)
    if (fault?.do === 'late')
      await new Promise((resolve) => setTimeout(resolve, fault.delayMs ?? 1000))
    if (fault?.do !== 'lost') return payload
    reply.code(504)
    // These headers describe the payload that is being replaced; the old length would not fit the
    // empty one.
    for (const name of ['content-length', 'content-encoding']) reply.removeHeader(name)
    return ''
  }
}

/**
 * "/api/v1/music?limit=2" becomes "/api/v1/music", so a query does not affect path checks or
 * faults.
 */
const pathOf = (request: FastifyRequest) => request.url.split('?')[0] ?? ''

/**
 * Both conditions are needed: under /api/v1 the header has no effect.
 */
const isEncrypted = (request: FastifyRequest) =>
  pathOf(request).startsWith('/api/v2/') && request.headers['x-tarnivel-v2-encrypted'] === '1'

/** For the fault "bare": the record without nested data, such as its author or media. */
const withoutNestedData = (record: unknown) =>
  typeof record !== 'object' || record === null || Array.isArray(record)
    ? record
    : Object.fromEntries(Object.entries(record).filter(([, value]) => typeof value !== 'object'))

/**
 * Gives an empty text if the header is missing or of another kind.
 */
const readToken = (request: FastifyRequest) =>
  /^Bearer\s+(\S+)$/i.exec(request.headers.authorization ?? '')?.[1] ?? ''

function toHttpError(error: unknown): HttpError {
  if (error instanceof HttpError) return error
  // Errors of Fastify and its plugins carry a `statusCode`; whatever has none counts as 500. The
  // fallback object covers a thrown null or undefined.
  const { statusCode = 500 } = (error ?? {}) as { statusCode?: number }
  if (statusCode === 413) return new HttpError(413, 'This file is too large. The most is 100 MB.')
  if (statusCode < 500) return new HttpError(statusCode, 'This request could not be read.')
  // Only unexpected errors are logged. The app gets a general message in place of the details.
  console.error(error)
  return new HttpError(500, 'Something went wrong on the server.')
}
