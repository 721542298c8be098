/** What the app itself says of failed calls. */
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

/** Lets failures speak the language of the app; `sentences` turns those that the server sends. */
export function setFailureTexts(texts: TextOf, sentences = translated): void {
  textOf = texts
  translated = sentences
}

/**
 * The failure that every server call raises. Without a reply there is no status. Its message is the server's own: the
 * app decides by the words in it, and people read what `extractApiErrorMessage` makes of it.
 */
export class RequestError extends Error {
  statusCode?: number

  constructor(message: string, statusCode?: number) {
    super(message)
    this.name = 'RequestError'
    if (statusCode !== undefined) this.statusCode = statusCode
  }
}

/**
 * Nothing has gone out that could change anything: there was no network, or the app still looked how things
 * stood.
 */
export class NothingSent extends RequestError {}

/** What a later try of the very same call can get past. */
const MAY_PASS = [401, 408, 425, 429]

/** The server has said no, and would say so again. Otherwise nobody knows what it has done. */
export const isRefusal = (failure: unknown): failure is RequestError =>
  failure instanceof RequestError &&
  failure.statusCode !== undefined &&
  failure.statusCode < 500 &&
  !MAY_PASS.includes(failure.statusCode)

/** Whether the server gives a reason with these words. */
export const says =
  (words: RegExp) =>
  (failure: unknown): boolean =>
    failure instanceof RequestError && words.test(failure.message)

const hasStatus = (failure: unknown, ...statuses: number[]): boolean =>
  failure instanceof RequestError && statuses.includes(failure.statusCode ?? 0)

/** The same where a password or a code was sent: a 401 may call it wrong, and a 429 has changed nothing. */
export const isDenied = (failure: unknown): boolean =>
  isRefusal(failure) || hasStatus(failure, 401, 429)

/** There were too many tries: what was sent has not been looked at, and may be right. */
export const isRateLimited = (failure: unknown): boolean => hasStatus(failure, 429)

/** Nobody knows whether the server has done it. */
export const isUnclear = (failure: unknown): boolean =>
  !isRefusal(failure) && !(failure instanceof NothingSent)

/** It is not there, or not for this person. */
export const isNotFound = (failure: unknown): boolean => hasStatus(failure, 404)

/** Of a call that carries a token: the server takes none of the person's any more. */
export const isSessionOver = (failure: unknown): boolean => hasStatus(failure, 401)

/** What the server says of a token is meant for the app, not for people. */
export const sessionIsOver = (): RequestError => new RequestError(textOf('sessionOver'), 401)

/** Not what people do to a post that is there. */
const isUploadAddress = (address?: string) =>
  /\/(upload(\/|$)|(posts|stories)$)/i.test(address ?? '')

/** The fixed sentence for a reply that has no text fit to show. */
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

/** The server's text as it is; empty unless it is fit to show to a person. */
export function fitText(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  return text.length <= 300 && !UNSAFE.test(text) ? text : ''
}

/** The server's text in the language of the app when it is fit to show to a person, else the fallback. */
export function sanitizeApiErrorMessage(value: unknown, fallback = textOf('any')): string {
  const text = fitText(value)
  return text ? translated(text) : fallback
}

// "Upload failed" is what a server says, not the network.
const TRANSFER_FAILURE = /network request failed|failed to fetch|\bload failed|network error/i

export const isTransferFailure = (message: unknown): boolean =>
  typeof message === 'string' && TRANSFER_FAILURE.test(message)

const messageOf = (failure: unknown): unknown => (failure as { message?: unknown } | null)?.message

/** What to tell the person about a call that got no reply. */
export function normalizeTransportErrorMessage(
  failure: unknown,
  address?: string,
  fallback = getApiErrorFallbackMessage(undefined, address),
): string {
  const message = messageOf(failure)
  if (!isTransferFailure(message)) return sanitizeApiErrorMessage(message, fallback)
  return textOf(isUploadAddress(address) ? 'uploadOffline' : 'offline')
}

/** What these say is meant for whoever mends the app. */
const OWN_FAULTS = [TypeError, ReferenceError, RangeError, SyntaxError]

/** What to tell the person about any failure. Some carry the reply's body as `response.data`. */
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

/** For what has to be known before something is sent. */
export async function beforeSending<T>(looking: Promise<T>): Promise<T> {
  try {
    return await looking
  } catch (error) {
    throw new NothingSent(extractApiErrorMessage(error), (error as RequestError).statusCode)
  }
}
