/*
 * Reads contacts and passwords from requests, and finds or creates the accounts that belong to
 * them. Contacts are brought into one form first, lower case for e-mail and a country code for
 * telephone numbers, and the lookup relies on that form. Creating an account also picks a free
 * user name and stores the password as a hash.
 */
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import type { Records } from '../frame/records'
import { peopleOf } from '../state/people'
import { newPerson, type Person } from '../state/person'
import { hashSecret } from '../state/secrets'
import type { ServerState } from '../state/serverState'

/** How a person signs in: an e-mail address or a telephone number. */
export type Contact = { email: string } | { phone_number: string }

const minPasswordLength = 6

/** The number with its country code, which people in Bangladesh and Saudi Arabia may leave out. */
export function toInternationalPhone(text: string): string | undefined {
  // Drops the plus sign, spaces and hyphens, then the `00` that can stand for the plus sign, so
  // `+880 1712-345678` and `008801712345678` become the same digits.
  const digits = text.replace(/\D/g, '').replace(/^00/, '')
  // `01712345678`, `8801712345678` and `1712345678` all yield `1712345678`. Without a match, `??
  // []` leaves the variable undefined.
  const [, bangladesh] = /^(?:880|0)?(1[3-9]\d{8})$/.exec(digits) ?? []
  const [, saudiArabia] = /^(?:966|0)?(5\d{8})$/.exec(digits) ?? []
  // These two come before the general rule, which would take `1712345678` as a complete number and
  // return `+1712345678`.
  if (bangladesh) return `+880${bangladesh}`
  if (saudiArabia) return `+966${saudiArabia}`
  // Other numbers need at least ten digits, and are taken to begin with a country code.
  return digits.length >= 10 ? `+${digits}` : undefined
}

/**
 * An e-mail address wins if both are sent, and a malformed one is refused even if a telephone
 * number came with it.
 */
export function readContact(call: Call): Contact {
  const email = call.text('email')?.trim()
  if (email) {
    if (!/^[^\s@]+@[^\s@]+\.[^\s@.]+$/.test(email))
      throw new HttpError(400, 'This is no e-mail address.')
    return { email: email.toLowerCase() }
  }
  // `||` and not `??`, so that an empty field falls through to the next name.
  const phone = toInternationalPhone(
    call.text('phoneNumber') || call.text('phone') || call.text('phone_number') || '',
  )
  if (!phone) throw new HttpError(400, 'Please enter an e-mail address or a mobile number.')
  return { phone_number: phone }
}

/**
 * Also the key under which codes and failed attempts are counted, so a contact must have the form
 * that `readContact` gives it.
 */
export const contactText = (contact: Contact) =>
  'email' in contact ? contact.email : contact.phone_number

/**
 * Lowers the case of the stored address but not of `contact`, which must already be in lower case.
 */
export const findAccount = (state: ServerState, contact: Contact): Person | undefined =>
  peopleOf(state).findFirst((person) =>
    'email' in contact
      ? person.email?.toLowerCase() === contact.email
      : person.phone_number === contact.phone_number,
  )

/**
 * Not trimmed: spaces belong to the password and count towards its length.
 */
export function readNewPassword(call: Call, field: string): string {
  const password = call.text(field) ?? ''
  if (password.length < minPasswordLength)
    throw new HttpError(400, `A password has at least ${minPasswordLength} characters.`)
  return password
}

/** An unused user name from `name`, or from `fallback` if `name` has too few usable letters. */
export function findFreeUsername<T extends { id: number; username: string }>(
  records: Records<T>,
  name: string,
  fallback: string,
): string {
  // Each run of other characters becomes one dot, so `Mitu Rahman` turns into `mitu.rahman`. A
  // name in Bengali script leaves nothing but a dot, which the next line removes, and so the
  // fallback is used.
  const dotted = name.toLowerCase().replace(/[^a-z0-9]+/g, '.')
  const fromName = dotted.replace(/^\.+|\.+$/g, '').slice(0, 24)
  const firstChoice = fromName.length >= 3 && /[a-z]/.test(fromName) ? fromName : fallback
  const isFree = (username: string) => !records.findFirst((record) => record.username === username)
  // The first choice has no number, and the next ones count from 2: `mitu.rahman`, `mitu.rahman2`,
  // `mitu.rahman3`.
  for (let number = 1; ; number += 1) {
    const username = number === 1 ? firstChoice : `${firstChoice}${number}`
    if (isFree(username)) return username
  }
}

/**
 * Does not look for an account with the same contact; call `findAccount` first.
 */
export function createAccount(
  state: ServerState,
  contact: Contact,
  profile: { password?: string; name?: string; image?: string; country?: string } = {},
): Person {
  const people = peopleOf(state)
  const { password, image } = profile
  // Without a name, the part of the e-mail address before the @ is used. With a telephone number
  // the name stays empty and the user name comes from the fallback.
  const name = profile.name?.trim() || ('email' in contact ? contact.email.split('@')[0] : '') || ''
  const isSaudi = 'phone_number' in contact && contact.phone_number.startsWith('+966')
  const fields = {
    id: people.newId(),
    username: findFreeUsername(people, name, 'bondhu'),
    name,
    image,
    country: profile.country || (isSaudi ? 'SA' : 'BD'),
    isProfileComplete: false,
    password: password === undefined ? '' : hashSecret(password),
    ...contact,
  }
  return people.add(newPerson(fields, new Date().toISOString()))
}
