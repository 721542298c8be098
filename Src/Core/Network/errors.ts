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

type TextOf = (name: keyof typeof failureTexts) => string

let textOf: TextOf = (name) => failureTexts[name]
let translated = (sentence: string) => sentence

/** Sets the translations of `failureTexts`; `sentences` translates the server's messages. */
export function setFailureTexts(texts: TextOf, sentences = translated): void {
  textOf = texts
  translated = sentences
}

/**
 * Thrown by a failed server call, with the reply's status. Without a reply, most calls throw a
 * `TransportError` instead. `message` may be the server's untranslated text, which code matches
 * with `says`: what to show to people comes from `extractApiErrorMessage`.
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
export class NothingSent extends RequestError {}

/** Client errors that may go away when the same call is retried later. */
const MAY_PASS = [401, 408, 425, 429]

/** Whether the server refused the call, and would refuse a retry too. */
export const isRefusal = (failure: unknown): failure is RequestError =>
  failure instanceof RequestError &&
  failure.statusCode !== undefined &&
  failure.statusCode < 500 &&
  !MAY_PASS.includes(failure.statusCode)

/** Whether the server's message matches `words`. */
export const says =
  (words: RegExp) =>
  (failure: unknown): boolean =>
    failure instanceof RequestError && words.test(failure.message)

const hasStatus = (failure: unknown, ...statuses: number[]): boolean =>
  failure instanceof RequestError && statuses.includes(failure.statusCode ?? 0)

/**
 * Whether a call with a password or code was refused. Includes what `isRefusal` leaves out: a 401,
 * which may mean a wrong password, and a 429, which means too many tries.
 */
export const isDenied = (failure: unknown): boolean =>
  isRefusal(failure) || hasStatus(failure, 401, 429)

/** Too many tries: the server has not checked the password or code, so it may be right. */
export const isRateLimited = (failure: unknown): boolean => hasStatus(failure, 429)

/** Whether the server may have made the change. False only for `NothingSent` and final refusals. */
export const isUnclear = (failure: unknown): boolean =>
  !isRefusal(failure) && !(failure instanceof NothingSent)

/** Whether the requested record does not exist, or is hidden from this user. */
export const isNotFound = (failure: unknown): boolean => hasStatus(failure, 404)

/**
 * Whether the server has ended the session. Only for calls with a token, and without a password or
 * code: a wrong password may cause a 401 too.
 */
export const isSessionOver = (failure: unknown): boolean => hasStatus(failure, 401)

/** Replaces the server's message about an invalid token, which would mean nothing to people. */
export const sessionIsOver = (): RequestError => new RequestError(textOf('sessionOver'), 401)

/** Whether the URL uploads a file or creates a post or story. False for actions on a post. */
const isUploadAddress = (address?: string) =>
  /\/(upload(\/|$)|(posts|stories)$)/i.test(address ?? '')

/** The app's own message for a status, for replies without a text that can be shown to people. */
export function getApiErrorFallbackMessage(status?: number, address?: string): string {
  const upload = isUploadAddress(address)
  switch (status) {
    case 502:
    case 503:
    case 504:
      return textOf(upload ? 'uploadUnavailable' : 'unavailable')
    case 408:
      return textOf(upload ? 'uploadLate' : 'late')
    case 413:
      return textOf(upload ? 'uploadTooLarge' : 'tooLarge')
  }
  return textOf(status === undefined || status < 500 ? 'any' : 'unavailable')
}

const UNSAFE =
  /<!doctype html|<[^>]+>|bad gateway|nginx|cloudflare|proxy error|gateway timeout|service unavailable/i

/** The server's text, untranslated; "" if it is too long or too technical to show to people. */
export function fitText(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  return text.length <= 300 && !UNSAFE.test(text) ? text : ''
}

/** The server's text, translated; the fallback if it cannot be shown to people. */
export function sanitizeApiErrorMessage(value: unknown, fallback = textOf('any')): string {
  const text = fitText(value)
  return text ? translated(text) : fallback
}

// Must not match "upload failed": the app's text for an unavailable server begins with that too.
const TRANSFER_FAILURE = /network request failed|failed to fetch|\bload failed|network error/i

export const isTransferFailure = (message: unknown): boolean =>
  typeof message === 'string' && TRANSFER_FAILURE.test(message)

const messageOf = (failure: unknown): unknown => (failure as { message?: unknown } | null)?.message

/** What to tell the person: the app's own text if the connection failed, else the error's. */
export function normalizeTransportErrorMessage(
  failure: unknown,
  address?: string,
  fallback = getApiErrorFallbackMessage(undefined, address),
): string {
  const message = messageOf(failure)
  if (!isTransferFailure(message)) return sanitizeApiErrorMessage(message, fallback)
  return textOf(isUploadAddress(address) ? 'uploadOffline' : 'offline')
}

/** Bugs of the app: their messages are for developers and never shown to people. */
const OWN_FAULTS = [TypeError, ReferenceError, RangeError, SyntaxError]

/** What to tell the person about any failure. Some errors hold a reply's body (`response.data`). */
export function extractApiErrorMessage(error: unknown, fallback = textOf('any')): string {
  const body = (error as { response?: { data?: unknown } } | null)?.response?.data
  if (typeof body === 'string') return sanitizeApiErrorMessage(body, fallback)
  if (body && typeof body === 'object' && 'message' in body) {
    return sanitizeApiErrorMessage(body.message, fallback)
  }
  const isOwnFault = OWN_FAULTS.some((kind) => error instanceof kind)
  if (isOwnFault && !isTransferFailure(messageOf(error))) return fallback
  return normalizeTransportErrorMessage(error, undefined, fallback)
}

/** For a read that must come before a write: if it fails, throws `NothingSent`. */
export async function beforeSending<T>(looking: Promise<T>): Promise<T> {
  try {
    return await looking
  } catch (error) {
    throw new NothingSent(extractApiErrorMessage(error), (error as RequestError).statusCode)
  }
}
