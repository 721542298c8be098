import { Refusal } from '../frame/refusal'
import { sameText } from '../frame/sealing'
import { needRightGuess } from '../world/guesses'
import { type World, worldPart } from '../world/world'
import { type Contact, contactText } from './accounts'

const minute = 60_000
const mostCodesAMinute = 5

/** No message is really sent, so the code is always the same. */
const code = '123456'

const codesOf = worldPart(() => new Map<string, number[]>())

const sentTo = (world: World, contact: Contact) => codesOf(world).get(contactText(contact)) ?? []

export function sendCode(world: World, contact: Contact) {
  const now = Date.now()
  const sent = sentTo(world, contact)
  if (sent.filter((time) => time > now - minute).length >= mostCodesAMinute)
    throw new Refusal(429, 'You asked for too many codes. Please wait a minute.')
  codesOf(world).set(contactText(contact), [...sent, now])
}

/** Refuses a wrong code, one older than five minutes, and any code after too many wrong ones. */
export function checkCode(world: World, contact: Contact, given: string | undefined) {
  const isOpen = sentTo(world, contact).some((time) => time > Date.now() - 5 * minute)
  const isRight = isOpen && sameText(given?.trim() ?? '', code)
  needRightGuess(world, `code ${contactText(contact)}`, isRight, 'This code is wrong or too old.')
}

/** Call it after a code was accepted: each code works only once. */
export const dropCodes = (world: World, contact: Contact) =>
  codesOf(world).delete(contactText(contact))
