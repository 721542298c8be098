import { sessionNumber } from '@/Core/Session/sessionNumber'
import { createListeners } from '@/Platform/listeners'
import { send, TransportError } from '@/Platform/network/http'
import type { HttpRequest, HttpResponse } from '@/Platform/network/http.types'
import { networkState } from '@/Platform/network/network'
import { BASE_URL, V2_BASE_URL } from './baseUrls'
import { getDeviceIdentityHeaders } from './deviceIdentity'
import { encryptV2Payload, isV2Url } from './envelope'
import {
  getApiErrorFallbackMessage,
  isConnectionError,
  isNotFound,
  NotSentError,
  normalizeTransportErrorMessage,
  RequestError,
  sessionOverError,
} from './errors'
import {
  type ApiResponse,
  handleResponse,
  isSuccess,
  isTokenInvalidError,
  type ParsedResponse,
  responseError,
} from './response'
import { REFRESH_URL, refreshAccessToken } from './tokenRefresh'

type Headers = Record<string, string>

export interface CallOptions {
  /**
   * Allows retries. Not for calls that create or toggle something: after a lost response a retry
   * would do it twice. (After a token refresh any call is sent again: a 401 means "not done".)
   */
  repeatable?: boolean
  /** The token is of a user who has signed out: a 401 must not end the current user's session. */
  isSignedOut?: boolean
}

export interface FormOptions extends CallOptions {
  /** Receives the uploaded share, from 0 to 1. */
  onProgress?(share: number): void
}

const JSON_TIMEOUT_MS = 30_000
const UPLOAD_TIMEOUT_MS = 60_000
const HANDLER_COOLDOWN_MS = 2000

const TRANSIENT_MESSAGE = /temporarily unavailable|timed out|timeout|gateway|try again in a moment/i

interface RetryPolicy {
  delaysMs: number[]
  statuses: number[]
}
const TRANSIENT_STATUSES = [408, 425, 429, 500, 502, 503, 504]
const OVERLOAD_STATUSES = [429, 502, 503, 504]
const READ_POLICY: RetryPolicy = { delaysMs: [600, 1500], statuses: TRANSIENT_STATUSES }
const WRITE_POLICY: RetryPolicy = { delaysMs: [500, 1200], statuses: [502, 503, 504] }
const UPLOAD_POLICY: RetryPolicy = { delaysMs: [1500, 3500], statuses: TRANSIENT_STATUSES }
const NO_RETRIES: RetryPolicy = { delaysMs: [], statuses: [] }
const retryPolicyIfRepeatable = (policy: RetryPolicy, options?: CallOptions) =>
  options?.repeatable ? policy : NO_RETRIES

let authInvalidHandler: (() => void) | undefined
let isHandlerPaused = false

/** Sets what to do when the server rejects the session for good; `undefined` clears it. */
export function setAuthInvalidHandler(handler?: () => void): void {
  authInvalidHandler = handler
}

function reportInvalidSession(session: number) {
  if (!authInvalidHandler || isHandlerPaused || session !== sessionNumber()) return
  isHandlerPaused = true
  setTimeout(() => {
    isHandlerPaused = false
  }, HANDLER_COOLDOWN_MS)
  authInvalidHandler()
}

const isOwnServer = (url: string) =>
  [BASE_URL, V2_BASE_URL].some((base) => url.startsWith(`${base}/`))

/** Adds the default headers to those given. Removes the token if the URL is not on our servers. */
async function buildHeaders(
  url: string,
  defaults: Headers,
  callHeaders: Headers,
): Promise<Headers> {
  const headers: Headers = {
    Connection: 'keep-alive',
    ...defaults,
    ...(isV2Url(url) && { 'x-tarnivel-v2-encrypted': '1' }),
    ...(await getDeviceIdentityHeaders()),
    ...callHeaders,
  }
  if (!isOwnServer(url)) delete headers.Authorization
  return headers
}

interface Call extends Pick<CallOptions, 'isSignedOut'> {
  url: string
  headers: Headers
  session: number
}

type SendOnce = (headers: Headers) => Promise<HttpResponse>

/** Sends a call. If the server rejects its token, refreshes the token and sends the call again. */
async function executeWithRefreshRetry(call: Call, sendOnce: SendOnce): Promise<ParsedResponse> {
  const { url, headers, session, isSignedOut } = call
  const attempt = async (currentHeaders: Headers) => {
    // Throws after a sign-out: the next user must neither send this call nor get its response.
    if (headers.Authorization) throwIfSessionEnded(call)
    const response = await handleResponse(await sendOnce(currentHeaders), url)
    if (headers.Authorization) throwIfSessionEnded(call)
    return response
  }
  const response = await attempt(headers)
  if (!headers.Authorization || isSignedOut || !isTokenInvalidError(response)) return response

  const isRefresh = url.replace(/\/$/, '') === REFRESH_URL
  const rejectedToken = headers.Authorization.replace('Bearer ', '')
  const token = isRefresh ? null : await refreshAccessToken(session, rejectedToken)
  if (!token) {
    reportInvalidSession(session)
    return response
  }
  // Repeat the call with the new token, unless the refresh has returned the refused one again.
  return token === rejectedToken
    ? response
    : attempt({ ...headers, Authorization: `Bearer ${token}` })
}

function throwIfSessionEnded({ url, session }: Call): void {
  if (session !== sessionNumber()) {
    throw new RequestError(getApiErrorFallbackMessage(401, url))
  }
}

const forbiddenListeners = createListeners()
/**
 * Listens for calls that fail with 403 or 404: the person may have lost a permission that the app
 * still relies on. 404 counts too, as the server may report forbidden things as missing.
 */
export const onForbidden = forbiddenListeners.add

const bodyOrThrow = (response: ParsedResponse): ApiResponse => {
  if (isSuccess(response)) return response.body
  if ([403, 404].includes(response.status) && response.isFromServer) forbiddenListeners.notify()
  throw isTokenInvalidError(response) ? sessionOverError() : responseError(response)
}

/**
 * Whether the message is the app's own for a busy server or a timeout, in the current language:
 * `TRANSIENT_MESSAGE` matches English texts only.
 */
const isOwnBusyMessage = (message: string) =>
  [500, 408].some((status) => message === getApiErrorFallbackMessage(status))

const isTransientRequestError = (
  { statusCode, message }: RequestError,
  { statuses }: RetryPolicy,
) =>
  (statusCode !== undefined && statuses.includes(statusCode)) ||
  isConnectionError(message) ||
  TRANSIENT_MESSAGE.test(message) ||
  isOwnBusyMessage(message)

const toRequestError = (failure: unknown, url: string): RequestError =>
  failure instanceof Error
    ? failure
    : new RequestError(normalizeTransportErrorMessage(failure, url))

/** When the server last reported that it is overloaded. Any other response clears the list. */
let overloadTimes: number[] = []
const MAX_OVERLOADS = 3
const OVERLOAD_WINDOW_MS = 30_000

/** Whether the server seems overloaded. Calls are then not retried, so that it recovers sooner. */
const isOverloaded = () => overloadTimes.length > MAX_OVERLOADS

function trackOverload(error?: RequestError): void {
  const now = Date.now()
  overloadTimes = overloadTimes.filter((time) => now - time < OVERLOAD_WINDOW_MS)
  if (error?.statusCode && OVERLOAD_STATUSES.includes(error.statusCode)) overloadTimes.push(now)
  // Any other status clears the list. An error without a status says nothing about the server.
  else if (!error || error.statusCode) overloadTimes = []
}

async function withRetries<T>(
  { url, session }: Call,
  policy: RetryPolicy,
  attempt: () => Promise<ApiResponse>,
): Promise<ApiResponse<T>> {
  /** False while every try was offline: a write then fails with `NotSentError`. True for reads. */
  let mayHaveBeenSent = policy === READ_POLICY
  for (let failures = 0; ; failures++) {
    mayHaveBeenSent ||= (await networkState()).type !== 'none'
    try {
      const response = (await attempt()) as ApiResponse<T>
      trackOverload()
      return response
    } catch (failure) {
      const error = toRequestError(failure, url)
      trackOverload(error)
      const delayMs = isOverloaded() ? undefined : policy.delaysMs[failures]
      if (delayMs === undefined || !isTransientRequestError(error, policy)) {
        throw mayHaveBeenSent ? error : new NotSentError(error.message, error.statusCode)
      }
      await new Promise((resolve) => setTimeout(resolve, delayMs))
      if (session !== sessionNumber()) throw error
    }
  }
}

async function sendJson<T>(
  method: HttpRequest['method'],
  url: string,
  callHeaders: Headers,
  policy: RetryPolicy,
  body?: unknown,
  { isSignedOut }: CallOptions = {},
): Promise<ApiResponse<T>> {
  const session = sessionNumber()
  const headers = await buildHeaders(url, { 'Content-Type': 'application/json' }, callHeaders)
  const call = { url, headers, session, isSignedOut }
  const mayLackBody = method === 'GET' || method === 'DELETE'
  const isEncrypted = isV2Url(url) && (body !== undefined || !mayLackBody)
  const serializeBody = () => {
    if (isEncrypted) return JSON.stringify(encryptV2Payload(body))
    return body === undefined ? undefined : JSON.stringify(body)
  }
  return withRetries<T>(call, policy, async () => {
    const response = await executeWithRefreshRetry(call, (currentHeaders) =>
      send({
        method,
        url,
        headers: currentHeaders,
        body: serializeBody(),
        timeoutMs: JSON_TIMEOUT_MS,
      }),
    )
    // A DELETE of something already gone succeeds: often an earlier try did it and its response
    // was lost.
    const wasAlreadyDeleted =
      method === 'DELETE' && response.isFromServer && isNotFound(responseError(response))
    return wasAlreadyDeleted ? { success: true } : bodyOrThrow(response)
  })
}

/** PUT and PATCH are idempotent here, so they can be retried without the option `repeatable`. */
const createUpdateCall =
  (method: 'PUT' | 'PATCH') =>
  <T = unknown>(url: string, body?: unknown, headers: Headers = {}) =>
    sendJson<T>(method, url, headers, WRITE_POLICY, body)

/** The JSON client behind `server`. Callers pass the full URL and the header with the token. */
export const FetchClient = {
  get: <T = unknown>(url: string, headers: Headers = {}) =>
    sendJson<T>('GET', url, headers, READ_POLICY),
  post: <T = unknown>(url: string, body?: unknown, headers: Headers = {}, options?: CallOptions) =>
    sendJson<T>('POST', url, headers, retryPolicyIfRepeatable(WRITE_POLICY, options), body),
  put: createUpdateCall('PUT'),
  patch: createUpdateCall('PATCH'),
  delete: <T = unknown>(
    url: string,
    headers: Headers = {},
    body?: unknown,
    options?: CallOptions,
  ) =>
    sendJson<T>(
      'DELETE',
      url,
      headers,
      retryPolicyIfRepeatable(WRITE_POLICY, options),
      body,
      options,
    ),
}

/**
 * Sends one request, such as a chunk of a file, and returns the response whatever its status.
 * There are no retries, except after a token refresh.
 */
export async function sendRequest({
  headers: callHeaders = {},
  ...request
}: HttpRequest): Promise<ParsedResponse> {
  const { url } = request
  const session = sessionNumber()
  const call = { url, headers: await buildHeaders(url, {}, callHeaders), session }
  return executeWithRefreshRetry(call, (headers) => send({ ...request, headers }))
}

/** Sends a form with files or fields. */
export async function uploadFormData<T = unknown>(
  url: string,
  method: 'POST' | 'PUT' | 'PATCH',
  form: FormData,
  callHeaders: Headers = {},
  timeoutMs = UPLOAD_TIMEOUT_MS,
  options?: FormOptions,
): Promise<ApiResponse<T>> {
  const session = sessionNumber()
  const call = { url, headers: await buildHeaders(url, {}, callHeaders), session }
  const onUploadProgress = (sent: number, total: number) => options?.onProgress?.(sent / total)
  return withRetries<T>(call, retryPolicyIfRepeatable(UPLOAD_POLICY, options), async () => {
    const abortController = new AbortController()
    const timer = setTimeout(() => abortController.abort(), timeoutMs)
    try {
      const response = await executeWithRefreshRetry(call, (headers) =>
        send({
          method,
          url,
          headers,
          body: form,
          timeoutMs,
          signal: abortController.signal,
          // Only if somebody listens: on a phone each progress event costs time.
          ...(options?.onProgress && { onUploadProgress }),
        }),
      )
      return bodyOrThrow(response)
    } catch (failure) {
      const isTimeout =
        failure instanceof TransportError && ['aborted', 'timeout'].includes(failure.kind)
      if (!isTimeout) throw failure
      throw new RequestError(getApiErrorFallbackMessage(408, url), 408)
    } finally {
      clearTimeout(timer)
    }
  })
}
