/** What the app itself says of failed calls and of sign-ins that wait. */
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

  // Word for word as the server sends them.
  wrongAccount: 'The account or the password is wrong.',
  wrongCode: 'This code is wrong or too old.',
  wrongTooOften: 'That was wrong too often. Please wait a quarter of an hour.',
  tooManyCodes: 'You asked for too many codes. Please wait a minute.',
  accountExists: 'This account exists already.',
  unconfirmed: 'This login could not be confirmed.',
  wrongPassword: 'Your current password is wrong.',
  signInGone: 'This login request is no longer available.',
  signInAnswered: 'This login request has already been answered.',
  deviceNotTrusted: 'Only another device that you trust can decide this.',
  approveElsewhere: 'Please approve this login on a device that you have used before.',
  newDevice: 'New device.',
  unknownDevice: 'This device has not been used to log in before.',
  farAway: 'Far from where you usually log in.',
  userNameTaken: 'This user name is taken.',
  identifierTaken: 'Somebody else uses this e-mail address or number.',
  otherPassword: 'This account exists already. Its password is another one.',
  noFriendRequests: 'This person takes no friend requests.',
  askedAlready: 'You have asked this person already.',
  invitedAlready: 'This person is invited already.',
  invitationAnswered: 'This invitation was answered already.',
  noRightForPage: 'You have no right to do this for the page.',
  postGone: 'This post is not available.',
  storyGone: 'This story is no longer there.',
  pageGone: 'This page is not available.',
  personGone: 'This person is not available.',
  chatGone: 'This chat is not available.',
  noMessages: 'This user is not accepting messages right now.',
  messageTooOld: 'This message is too old to be changed.',
  listHidden: 'This person does not show this list.',
  contestGone: 'This contest is not available.',
  contestOver: 'This contest is over.',
  contestEntered: 'You have entered this contest already.',
  contestNotOpen: 'This contest is not open.',
  requestClosed: 'This request is closed.',
  requestAnswered: 'You have answered this request already.',
  answerDecided: 'This answer was decided on already.',
  ticketClosed: 'This ticket is closed. Please open a new one.',
  balanceTooLow: 'Not enough available balance in wallet.',
  notEarnedYet: 'You have not earned that much yet.',
  monetizationRestricted: 'Your monetization is restricted.',
} as const

type TextOf = (name: keyof typeof failureTexts) => string

let textOf: TextOf = (name) => failureTexts[name]

/** Lets failures speak the language of the app. */
export function setFailureTexts(texts: TextOf): void {
  textOf = texts
}

/** The failure that every server call raises. Without a reply there is no status. */
export class RequestError extends Error {
  statusCode?: number

  constructor(message: string, statusCode?: number) {
    super(message)
    this.name = 'RequestError'
    if (statusCode !== undefined) this.statusCode = statusCode
  }
}

/** It failed while the app still looked how things stand: nothing has gone out that could change them. */
export class NothingSent extends RequestError {}

/** What a later try of the very same call can get past. */
const MAY_PASS = [401, 408, 425, 429]

/** The server has said no, and would say so again. Otherwise nobody knows what it has done. */
export const isRefusal = (failure: unknown): failure is RequestError =>
  failure instanceof RequestError &&
  failure.statusCode !== undefined &&
  failure.statusCode < 500 &&
  !MAY_PASS.includes(failure.statusCode)

/** What the server says of a token is meant for the app, not for people. */
export const sessionIsOver = (): RequestError => new RequestError(textOf('sessionOver'), 401)

const isUploadAddress = (address?: string) => /\/(posts|stories|upload)(\/|$)/i.test(address ?? '')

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

const names = Object.keys(failureTexts) as (keyof typeof failureTexts)[]

/** The server's text when it is fit to show to a person, else the fallback. */
export function sanitizeApiErrorMessage(value: unknown, fallback = textOf('any')): string {
  const text = typeof value === 'string' ? value.trim() : ''
  // The server speaks English to everybody.
  const known = names.find((name) => failureTexts[name] === text)
  if (known) return textOf(known)
  return text && text.length <= 300 && !UNSAFE.test(text) ? text : fallback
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
