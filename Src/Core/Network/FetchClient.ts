import { sessionNumber } from '@/Core/Session/sessionNumber'
import { createListeners } from '@/Platform/listeners'
import { send, TransportError } from '@/Platform/network/http'
import type { HttpReply, HttpRequest } from '@/Platform/network/http.types'
import { networkState } from '@/Platform/network/network'
import { BASE_URL, V2_BASE_URL } from './addresses'
import { getDeviceIdentityHeaders } from './deviceIdentity'
import { encryptV2Payload, isV2Url } from './envelope'
import {
  getApiErrorFallbackMessage,
  isTransferFailure,
  NothingSent,
  normalizeTransportErrorMessage,
  RequestError,
  sessionIsOver,
} from './errors'
import {
  type ApiResponse,
  failureOf,
  handleResponse,
  isSuccess,
  isTokenInvalidError,
  type ReadReply,
} from './reply'
import { REFRESH_ADDRESS, refreshAccessToken } from './tokenRefresh'

type Headers = Record<string, string>

export interface CallOptions {
  /**
   * A call that creates or flips something is sent once: a lost reply must not make it happen
   * twice. This marks those that do no harm a second time. (The replay after a token refresh is
   * for all, since a 401 means "not done".)
   */
  repeatable?: boolean
  /** The bearer has signed out since. A refusal says nothing of whoever is signed in now. */
  hasLeft?: boolean
}

export interface FormOptions extends CallOptions {
  /** Told of the share that has gone out, from 0 to 1. */
  onProgress?(share: number): void
}

const JSON_TIME_LIMIT_MS = 30_000
const UPLOAD_TIME_LIMIT_MS = 60_000
const HANDLER_COOLDOWN_MS = 2000

const TRANSIENT_MESSAGE = /temporarily unavailable|timed out|timeout|gateway|try again in a moment/i

interface Schedule {
  waits: number[]
  statuses: number[]
}
const MAY_PASS = [408, 425, 429, 500, 502, 503, 504]
const OVERLOADED = [429, 502, 503, 504]
const READ: Schedule = { waits: [600, 1500], statuses: MAY_PASS }
const WRITE: Schedule = { waits: [500, 1200], statuses: [502, 503, 504] }
const UPLOAD: Schedule = { waits: [1500, 3500], statuses: MAY_PASS }
const ONCE: Schedule = { waits: [], statuses: [] }
const scheduleFor = (usual: Schedule, options?: CallOptions) => (options?.repeatable ? usual : ONCE)

let authInvalidHandler: (() => void) | undefined
let handlerCoolsDown = false

/** Registers what happens when the server finally rejects the session; none clears it. */
export function setAuthInvalidHandler(handler?: () => void): void {
  authInvalidHandler = handler
}

function reportInvalidSession(session: number) {
  if (!authInvalidHandler || handlerCoolsDown || session !== sessionNumber()) return
  handlerCoolsDown = true
  setTimeout(() => {
    handlerCoolsDown = false
  }, HANDLER_COOLDOWN_MS)
  authInvalidHandler()
}

const isOwnAddress = (address: string) =>
  [BASE_URL, V2_BASE_URL].some((base) => address.startsWith(`${base}/`))

/** The headers of a call for its whole life. The bearer never leaves our own two addresses. */
async function headersOf(address: string, own: Headers, given: Headers): Promise<Headers> {
  const headers: Headers = {
    Connection: 'keep-alive',
    ...own,
    ...(isV2Url(address) && { 'x-tarnivel-v2-encrypted': '1' }),
    ...(await getDeviceIdentityHeaders()),
    ...given,
  }
  if (!isOwnAddress(address)) delete headers.Authorization
  return headers
}

interface Call extends Pick<CallOptions, 'hasLeft'> {
  address: string
  headers: Headers
  session: number
}

type SendOnce = (headers: Headers) => Promise<HttpReply>

/** Sends a call; when its token has run out, refreshes the session and sends it once more. */
async function executeWithRefreshRetry(call: Call, sendOnce: SendOnce): Promise<ReadReply> {
  const { address, headers, session, hasLeft } = call
  const exchange = async (current: Headers) => {
    // Neither the call nor its answer reaches the next person who signs in on this phone.
    if (headers.Authorization) expectSession(call)
    const read = await handleResponse(await sendOnce(current), address)
    if (headers.Authorization) expectSession(call)
    return read
  }
  const read = await exchange(headers)
  if (!headers.Authorization || hasLeft || !isTokenInvalidError(read)) return read

  const isRefresh = address.replace(/\/$/, '') === REFRESH_ADDRESS
  const refused = headers.Authorization.replace('Bearer ', '')
  const token = isRefresh ? null : await refreshAccessToken(session, refused)
  if (!token) {
    reportInvalidSession(session)
    return read
  }
  // Where fresh tokens are refused, the next one would be too.
  return token === refused ? read : exchange({ ...headers, Authorization: `Bearer ${token}` })
}

function expectSession({ address, session }: Call): void {
  if (session !== sessionNumber()) {
    throw new RequestError(getApiErrorFallbackMessage(401, address))
  }
}

const forbidden = createListeners()
/**
 * Tells when the server keeps something from the person, which can also read as if it were not there:
 * they may have lost a right that the app still counts on.
 */
export const onForbidden = forbidden.add

const bodyOf = (read: ReadReply): ApiResponse => {
  if (isSuccess(read)) return read.body
  if ([403, 404].includes(read.status) && read.isServers) forbidden.notify()
  throw isTokenInvalidError(read) ? sessionIsOver() : failureOf(read)
}

/** The app's own words for a server that is busy or late, in whichever language it speaks. */
const asksForPatience = (message: string) =>
  [500, 408].some((status) => message === getApiErrorFallbackMessage(status))

const isTransientRequestError = ({ statusCode, message }: RequestError, { statuses }: Schedule) =>
  (statusCode !== undefined && statuses.includes(statusCode)) ||
  isTransferFailure(message) ||
  TRANSIENT_MESSAGE.test(message) ||
  asksForPatience(message)

const toRequestError = (failure: unknown, address: string): RequestError =>
  failure instanceof Error
    ? failure
    : new RequestError(normalizeTransportErrorMessage(failure, address))

/** When the server was lately too busy for a call, without having answered any other since. */
let overloads: number[] = []
const MOST_OVERLOADS = 3
const OVERLOAD_MS = 30_000

/** A server that is down for everybody gets up sooner when nobody asks it three times. */
const isOverloaded = () => overloads.length > MOST_OVERLOADS

function noteAnswer(error?: RequestError): void {
  const now = Date.now()
  overloads = overloads.filter((time) => now - time < OVERLOAD_MS)
  if (error?.statusCode && OVERLOADED.includes(error.statusCode)) overloads.push(now)
  // Without an answer nothing is known of the server.
  else if (!error || error.statusCode) overloads = []
}

async function withRetries<T>(
  { address, session }: Call,
  schedule: Schedule,
  attempt: () => Promise<ApiResponse>,
): Promise<ApiResponse<T>> {
  /** Without a network nothing goes out. With one, a missing reply leaves open what the server did. */
  let wentOut = schedule === READ
  for (let failed = 0; ; failed++) {
    wentOut ||= (await networkState()).type !== 'none'
    try {
      const reply = (await attempt()) as ApiResponse<T>
      noteAnswer()
      return reply
    } catch (failure) {
      const error = toRequestError(failure, address)
      noteAnswer(error)
      const wait = isOverloaded() ? undefined : schedule.waits[failed]
      if (wait === undefined || !isTransientRequestError(error, schedule)) {
        throw wentOut ? error : new NothingSent(error.message, error.statusCode)
      }
      await new Promise((resolve) => setTimeout(resolve, wait))
      if (session !== sessionNumber()) throw error
    }
  }
}

async function sendJson<T>(
  method: HttpRequest['method'],
  address: string,
  given: Headers,
  schedule: Schedule,
  body?: unknown,
  { hasLeft }: CallOptions = {},
): Promise<ApiResponse<T>> {
  const session = sessionNumber()
  const headers = await headersOf(address, { 'Content-Type': 'application/json' }, given)
  const call = { address, headers, session, hasLeft }
  const mayBeBare = method === 'GET' || method === 'DELETE'
  const isSealed = isV2Url(address) && (body !== undefined || !mayBeBare)
  const bodyText = () => {
    if (isSealed) return JSON.stringify(encryptV2Payload(body))
    return body === undefined ? undefined : JSON.stringify(body)
  }
  return withRetries<T>(call, schedule, async () => {
    const read = await executeWithRefreshRetry(call, (current) =>
      send({ method, address, headers: current, body: bodyText(), timeoutMs: JSON_TIME_LIMIT_MS }),
    )
    // What is gone already was removed earlier, often by this very call, whose answer got lost.
    const isGone = method === 'DELETE' && read.status === 404 && read.isServers
    return isGone ? { success: true } : bodyOf(read)
  })
}

/** Setting the same fields twice changes nothing. */
const setter =
  (method: 'PUT' | 'PATCH') =>
  <T = unknown>(address: string, body?: unknown, headers: Headers = {}) =>
    sendJson<T>(method, address, headers, WRITE, body)

/** The one JSON client of every server call. Callers give the whole address and the bearer. */
export const FetchClient = {
  get: <T = unknown>(address: string, headers: Headers = {}) =>
    sendJson<T>('GET', address, headers, READ),
  post: <T = unknown>(
    address: string,
    body?: unknown,
    headers: Headers = {},
    options?: CallOptions,
  ) => sendJson<T>('POST', address, headers, scheduleFor(WRITE, options), body),
  put: setter('PUT'),
  patch: setter('PATCH'),
  delete: <T = unknown>(
    address: string,
    headers: Headers = {},
    body?: unknown,
    options?: CallOptions,
  ) => sendJson<T>('DELETE', address, headers, scheduleFor(WRITE, options), body, options),
}

/**
 * One exchange whose caller reads the status itself, such as a part of a file. It goes out with the
 * given headers, and once more when the session had to be renewed.
 */
export async function exchange({
  headers: given = {},
  ...request
}: HttpRequest): Promise<ReadReply> {
  const { address } = request
  const session = sessionNumber()
  const call = { address, headers: await headersOf(address, {}, given), session }
  return executeWithRefreshRetry(call, (headers) => send({ ...request, headers }))
}

/** The client of calls that carry files or form fields. */
export async function uploadFormData<T = unknown>(
  address: string,
  method: 'POST' | 'PUT' | 'PATCH',
  form: FormData,
  given: Headers = {},
  timeLimitMs = UPLOAD_TIME_LIMIT_MS,
  options?: FormOptions,
): Promise<ApiResponse<T>> {
  const session = sessionNumber()
  const call = { address, headers: await headersOf(address, {}, given), session }
  const onUploadProgress = (sent: number, total: number) => options?.onProgress?.(sent / total)
  return withRetries<T>(call, scheduleFor(UPLOAD, options), async () => {
    const limit = new AbortController()
    const timer = setTimeout(() => limit.abort(), timeLimitMs)
    try {
      const read = await executeWithRefreshRetry(call, (headers) =>
        send({
          method,
          address,
          headers,
          body: form,
          timeoutMs: timeLimitMs,
          signal: limit.signal,
          // On a phone each report costs something.
          ...(options?.onProgress && { onUploadProgress }),
        }),
      )
      return bodyOf(read)
    } catch (failure) {
      const isOver =
        failure instanceof TransportError && ['aborted', 'timeout'].includes(failure.kind)
      if (!isOver) throw failure
      throw new RequestError(getApiErrorFallbackMessage(408, address), 408)
    } finally {
      clearTimeout(timer)
    }
  })
}
