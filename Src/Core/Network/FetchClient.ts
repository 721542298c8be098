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
   * Allows retries. Not for calls that create or toggle something: after a lost response a retry
   * would do it twice. (After a token refresh any call is sent again: a 401 means "not done".)
   */
  repeatable?: boolean
  /** The token is of a user who has signed out: a 401 must not end the current user's session. */
  hasLeft?: boolean
}

export interface FormOptions extends CallOptions {
  /** Receives the uploaded share, from 0 to 1. */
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

/** Sets what to do when the server rejects the session for good; `undefined` clears it. */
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

/** Adds the default headers to those given. Removes the token if the URL is not on our servers. */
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

/** Sends a call. If the server rejects its token, refreshes the token and sends the call again. */
async function executeWithRefreshRetry(call: Call, sendOnce: SendOnce): Promise<ReadReply> {
  const { address, headers, session, hasLeft } = call
  const exchange = async (current: Headers) => {
    // Throws after a sign-out: the next user must neither send this call nor get its response.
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
  // Repeat the call with the new token, unless the refresh has returned the refused one again.
  return token === refused ? read : exchange({ ...headers, Authorization: `Bearer ${token}` })
}

function expectSession({ address, session }: Call): void {
  if (session !== sessionNumber()) {
    throw new RequestError(getApiErrorFallbackMessage(401, address))
  }
}

const forbidden = createListeners()
/**
 * Listens for calls that fail with 403 or 404: the person may have lost a permission that the app
 * still relies on. 404 counts too, as the server may report forbidden things as missing.
 */
export const onForbidden = forbidden.add

const bodyOf = (read: ReadReply): ApiResponse => {
  if (isSuccess(read)) return read.body
  if ([403, 404].includes(read.status) && read.isServers) forbidden.notify()
  throw isTokenInvalidError(read) ? sessionIsOver() : failureOf(read)
}

/**
 * Whether the message is the app's own for a busy server or a timeout, in the current language:
 * `TRANSIENT_MESSAGE` matches English texts only.
 */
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

/** Times of the latest replies that reported an overloaded server; any other reply clears them. */
let overloads: number[] = []
const MOST_OVERLOADS = 3
const OVERLOAD_MS = 30_000

/** Whether the server seems overloaded. Calls are then not retried, so that it recovers sooner. */
const isOverloaded = () => overloads.length > MOST_OVERLOADS

function noteAnswer(error?: RequestError): void {
  const now = Date.now()
  overloads = overloads.filter((time) => now - time < OVERLOAD_MS)
  if (error?.statusCode && OVERLOADED.includes(error.statusCode)) overloads.push(now)
  // Any other status clears the list. An error without a status says nothing about the server.
  else if (!error || error.statusCode) overloads = []
}

async function withRetries<T>(
  { address, session }: Call,
  schedule: Schedule,
  attempt: () => Promise<ApiResponse>,
): Promise<ApiResponse<T>> {
  /** False while every try was offline: a write then fails with `NothingSent`. True for reads. */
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
    // A DELETE of something already gone succeeds: often an earlier try did it and its reply was
    // lost.
    const isGone = method === 'DELETE' && read.status === 404 && read.isServers
    return isGone ? { success: true } : bodyOf(read)
  })
}

/** PUT and PATCH are idempotent here, so they can be retried without the option `repeatable`. */
const setter =
  (method: 'PUT' | 'PATCH') =>
  <T = unknown>(address: string, body?: unknown, headers: Headers = {}) =>
    sendJson<T>(method, address, headers, WRITE, body)

/** The JSON client behind `server`. Callers pass the full URL and the header with the token. */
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
 * Sends one request, such as a chunk of a file, and returns the reply whatever its status. There
 * are no retries, except after a token refresh.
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

/** Sends a form with files or fields. */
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
          // Only if somebody listens: on a phone each progress event costs time.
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
