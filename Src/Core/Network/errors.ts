/** The app's own messages for failed calls, in English. */
export const failureTexts = {
  any: 'Something went wrong. Please try again.',
  sessionOver: 'Your session has ended. Please log in again.',
  unavailable: 'Server is temporarily unavailable. Please try again in a moment.',
  late: 'The request timed out. Please try again.',
  tooLarge: 'The request is too large to process.',
  offline: 'Network error. Check your internet connection and try again.',
  uploadUnavailable:
    'Upload failed because the server is temporarily unavailable. Please try again.',
  uploadLate: 'Upload is taking too long. Please try again.',
  uploadTooLarge: 'The selected file is too large to upload.',
  uploadOffline: 'Upload failed. Check your internet connection and try again.',
} as const

type GetFailureText = (name: keyof typeof failureTexts) => string

let failureText: GetFailureText = (name) => failureTexts[name]
let translateServerText = (text: string) => text

/** Sets the translations of `failureTexts`; `translate` is for the server's messages. */
export function setFailureTexts(getText: GetFailureText, translate = translateServerText): void {
  failureText = getText
  translateServerText = translate
}

/**
 * Thrown by a failed server call, with the status of the response. Without a response, most calls
 * throw a `TransportError` instead. `message` may be the server's untranslated text, which code
 * matches with `hasMessage`: what to show to people comes from `extractApiErrorMessage`.
 */
export class RequestError extends Error {
  statusCode?: number

  constructor(message: string, statusCode?: number) {
    super(message)
    this.name = 'RequestError'
    if (statusCode !== undefined) this.statusCode = statusCode
  }
}

/** The change was never sent: there was no network, or a read that must come first has failed. */
export class NotSentError extends RequestError {}

/** Client errors that may go away when the same call is retried later. */
const RETRYABLE_STATUSES = [401, 408, 425, 429]

/** Whether the server refused the call, and would refuse a retry too. */
export const isFinalRefusal = (failure: unknown): failure is RequestError =>
  failure instanceof RequestError &&
  failure.statusCode !== undefined &&
  failure.statusCode < 500 &&
  !RETRYABLE_STATUSES.includes(failure.statusCode)

/** Returns a check whether an error has a message of the server that matches `pattern`. */
export const hasMessage =
  (pattern: RegExp) =>
  (failure: unknown): boolean =>
    failure instanceof RequestError && pattern.test(failure.message)

const hasStatus = (failure: unknown, ...statuses: number[]): boolean =>
  failure instanceof RequestError && statuses.includes(failure.statusCode ?? 0)

/**
 * Whether a call with a password or code was refused. Includes what `isFinalRefusal` leaves out:
 * a 401, which may mean a wrong password, and a 429, which means too many tries.
 */
export const isCredentialRefusal = (failure: unknown): boolean =>
  isFinalRefusal(failure) || hasStatus(failure, 401, 429)

/** Too many tries: the server has not checked the password or code, so it may be right. */
export const isRateLimited = (failure: unknown): boolean => hasStatus(failure, 429)

/** Whether the server may have made the change. False for `NotSentError` and final refusals. */
export const mayHaveSucceeded = (failure: unknown): boolean =>
  !isFinalRefusal(failure) && !(failure instanceof NotSentError)

/** Whether the requested record does not exist, or is hidden from this user. */
export const isNotFound = (failure: unknown): boolean => hasStatus(failure, 404, 410)

/**
 * Whether the server has ended the session. Only for calls with a token, and without a password or
 * code: a wrong password may cause a 401 too.
 */
export const isSessionOver = (failure: unknown): boolean => hasStatus(failure, 401)

/** Replaces the server's message about an invalid token, which would mean nothing to people. */
export const sessionOverError = (): RequestError =>
  new RequestError(failureText('sessionOver'), 401)

/** Whether the URL uploads a file or creates a post or story. False for actions on a post. */
const isUploadUrl = (url?: string) => /\/(upload(\/|$)|(posts|stories)$)/i.test(url ?? '')

/** The app's own message for a status, for responses without a text to show to people. */
export function getApiErrorFallbackMessage(status?: number, url?: string): string {
  const isUpload = isUploadUrl(url)
  switch (status) {
    case 502:
    case 503:
    case 504:
      return failureText(isUpload ? 'uploadUnavailable' : 'unavailable')
    case 408:
      return failureText(isUpload ? 'uploadLate' : 'late')
    case 413:
      return failureText(isUpload ? 'uploadTooLarge' : 'tooLarge')
  }
  return failureText(status === undefined || status < 500 ? 'any' : 'unavailable')
}

const TECHNICAL_TEXT =
  /<!doctype html|<[^>]+>|bad gateway|nginx|cloudflare|proxy error|gateway timeout|service unavailable/i

/** The server's text, untranslated; "" if it is too long or too technical to show to people. */
export function displayableText(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  return text.length <= 300 && !TECHNICAL_TEXT.test(text) ? text : ''
}

/** The server's text, translated; the fallback if it cannot be shown to people. */
export function sanitizeApiErrorMessage(value: unknown, fallback = failureText('any')): string {
  const text = displayableText(value)
  return text ? translateServerText(text) : fallback
}

// Must not match "upload failed": the app's text for an unavailable server begins with that too.
const CONNECTION_ERROR = /network request failed|failed to fetch|\bload failed|network error/i

export const isConnectionError = (message: unknown): boolean =>
  typeof message === 'string' && CONNECTION_ERROR.test(message)

const messageOf = (failure: unknown): unknown => (failure as { message?: unknown } | null)?.message

/** What to tell the person: the app's own text if the connection failed, else the error's. */
export function normalizeTransportErrorMessage(
  failure: unknown,
  url?: string,
  fallback = getApiErrorFallbackMessage(undefined, url),
): string {
  const message = messageOf(failure)
  if (!isConnectionError(message)) return sanitizeApiErrorMessage(message, fallback)
  return failureText(isUploadUrl(url) ? 'uploadOffline' : 'offline')
}

/** Bugs of the app: their messages are for developers and never shown to people. */
const BUG_TYPES = [TypeError, ReferenceError, RangeError, SyntaxError]

/** What to tell the person about any failure. Some errors hold a body (`response.data`). */
export function extractApiErrorMessage(error: unknown, fallback = failureText('any')): string {
  const body = (error as { response?: { data?: unknown } } | null)?.response?.data
  if (typeof body === 'string') return sanitizeApiErrorMessage(body, fallback)
  if (body && typeof body === 'object' && 'message' in body) {
    return sanitizeApiErrorMessage(body.message, fallback)
  }
  const isBug = BUG_TYPES.some((errorClass) => error instanceof errorClass)
  if (isBug && !isConnectionError(messageOf(error))) return fallback
  return normalizeTransportErrorMessage(error, undefined, fallback)
}

/** For a read that must come before a write: if it fails, throws `NotSentError`. */
export async function throwNotSentIfFails<T>(reading: Promise<T>): Promise<T> {
  try {
    return await reading
  } catch (error) {
    throw new NotSentError(extractApiErrorMessage(error), (error as RequestError).statusCode)
  }
}
