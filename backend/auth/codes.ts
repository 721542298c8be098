import { isSameSecret } from '../frame/encryption'
import { HttpError } from '../frame/httpError'
import { checkAttempt } from '../state/attempts'
import { defineData, type ServerState } from '../state/serverState'
import { type Contact, contactText } from './accounts'

const minute = 60_000
const maxCodesPerMinute = 5

/** No message is really sent, so the code is always the same. */
const code = '123456'

const sendTimesByContact = defineData(() => new Map<string, number[]>())

const sendTimesOf = (state: ServerState, contact: Contact) =>
  sendTimesByContact(state).get(contactText(contact)) ?? []

export function sendCode(state: ServerState, contact: Contact) {
  const now = Date.now()
  const times = sendTimesOf(state, contact)
  if (times.filter((time) => time > now - minute).length >= maxCodesPerMinute)
    throw new HttpError(429, 'You asked for too many codes. Please wait a minute.')
  sendTimesByContact(state).set(contactText(contact), [...times, now])
}

/** Refuses a wrong code, one older than five minutes, and any code after too many wrong ones. */
export function checkCode(state: ServerState, contact: Contact, enteredCode: string | undefined) {
  const hasFreshCode = sendTimesOf(state, contact).some((time) => time > Date.now() - 5 * minute)
  const isRight = hasFreshCode && isSameSecret(enteredCode?.trim() ?? '', code)
  checkAttempt(state, `code ${contactText(contact)}`, isRight, 'This code is wrong or too old.')
}

/** Call it after a code was accepted: each code works only once. */
export const invalidateCodes = (state: ServerState, contact: Contact) =>
  sendTimesByContact(state).delete(contactText(contact))
