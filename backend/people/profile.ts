/*
 * Handles people's own records: completing a registration, showing a profile and changing it.
 * Input is read and checked first and assigned to the record afterwards, so a refused form leaves
 * the stored person as it was. The routes that edit a profile pass through `requireOwnProfile`,
 * and both routes that show one share `serializeVisiblePerson`, which applies blocks and picks the
 * private or the public form.
 */
import {
  createAccount,
  findAccount,
  findFreeUsername,
  readContact,
  readNewPassword,
  toInternationalPhone,
} from '../auth/accounts'
import { serializeSession, signIn } from '../auth/signIn'
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { peopleOf } from '../state/people'
import { type Person, splitName } from '../state/person'
import { relationsOf } from '../state/relations'
import { hashSecret, matchesSecret } from '../state/secrets'
import { readCovers } from './covers'
import { serializeMe, serializePerson } from './serialize'
import { readUsername } from './username'

const genders = ['male', 'female', 'others'] as const
const bloodGroups = ['A+', 'A-', 'B+', 'B-', 'O+', 'O-', 'AB+', 'AB-'] as const

/** Stores a birthday as noon UTC, so that time zones don't shift it to another day. */
function parseBirthday(text: string): string {
  const date = new Date(text)
  // This check must come before `toISOString`, which throws a RangeError for an invalid date.
  // Dates in the future are refused too.
  if (Number.isNaN(date.getTime()) || date.getTime() > Date.now())
    throw new HttpError(400, 'This is no birthday.')
  // `1990-05-17` is parsed as midnight UTC, its first ten characters are kept, and the result is
  // `1990-05-17T12:00:00.000Z`.
  return `${date.toISOString().slice(0, 10)}T12:00:00.000Z`
}

/** Reads the changes of a profile form. Refuses invalid ones before anything is stored. */
function readProfileChanges(call: Call): Partial<Person> {
  const readText = (name: string) => call.required(name).trim()
  const changes = call.readChanges<Partial<Person>>({
    bio: readText,
    gender: (name) => call.choice(name, genders),
    blood_group: (name) => call.choice(name, bloodGroups),
    date_of_birth: (name) => parseBirthday(readText(name)),
    location: readText,
    latitude: (name) => call.number(name),
    longitude: (name) => call.number(name),
  })
  // The name is handled apart from the other fields because `splitName` turns one input into
  // several fields of the record.
  return call.has('name') ? { ...changes, ...splitName(call.required('name')) } : changes
}

/** The caller. Answers 403 if the profile in the path is not their own. */
function requireOwnProfile(call: Call): Person {
  // An unknown id finds nobody, which differs from the caller as well, so it also ends in 403.
  if (peopleOf(call.state).find(call.param('id')) !== call.me)
    throw new HttpError(403, 'You can only change your own profile.')
  return call.me
}

/** Completes a registration. Guests: finds their account by e-mail or phone, or creates it. */
function completeProfile(call: Call) {
  const { state, session } = call
  const email = call.text('email')?.trim().toLowerCase()
  const phone = toInternationalPhone(call.text('phone_number') ?? '')
  // Spreading an empty value adds no key, so a contact that was not sent cannot overwrite a stored
  // one.
  const contactFields = { ...(email && { email }), ...(phone && { phone_number: phone }) }
  const contactOwners = [
    email ? findAccount(state, { email }) : undefined,
    phone ? findAccount(state, { phone_number: phone }) : undefined,
  ].filter((owner) => owner !== undefined)
  // A signed-in person is the account themselves. For a guest it is the owner of the e-mail
  // address, or else of the phone number.
  const account = call.viewer ?? contactOwners[0]
  // If the e-mail address belongs to one person and the number to another, `account` is the first
  // and the second differs, so the request is refused. The same happens when a signed-in person
  // sends a contact of somebody else.
  if (contactOwners.some((owner) => owner !== account))
    throw new HttpError(409, 'Somebody else uses this e-mail address or number.')

  const password = call.text('password') ? readNewPassword(call, 'password') : undefined
  // A guest who names an existing account has to prove with its password that it is theirs.
  if (!call.viewer && account && !matchesSecret(password ?? '', account.password))
    throw new HttpError(400, 'This account exists already. Its password is another one.')
  if (!account && !password) throw new HttpError(400, 'Please choose a password.')

  // Built before `createAccount` runs, so an invalid field does not leave a half-finished account
  // behind.
  const changes = {
    ...readProfileChanges(call),
    ...contactFields,
    country: call.text('country') || account?.country || 'BD',
    isProfileComplete: true,
  }
  const person = account ?? createAccount(state, readContact(call), { password })
  // The user name of a new account is provisional until its person enters a name.
  if (!person.isProfileComplete && changes.name)
    person.username = findFreeUsername(peopleOf(state), changes.name, person.username)
  // Has to follow the user name step: it sets `isProfileComplete`, which would make the check
  // above fail.
  Object.assign(person, changes)
  // Adds a password to an account that has none; an existing one is not replaced.
  if (!person.password && password) person.password = hashSecret(password)
  return session ? serializeSession(state, session) : signIn(call, person)
}

function serializeVisiblePerson(call: Call, person: Person | undefined) {
  // Blocked and unknown people get the same answer, so the response does not reveal a block.
  if (!person || relationsOf(call.state).areBlocked(call.viewer?.id, person.id))
    throw new HttpError(404, 'This person is not available.')
  if (person === call.viewer) return serializeMe(call.state, person)
  return serializePerson(call.state, person, call.viewer)
}

export function registerProfileRoutes(server: ApiServer) {
  server.post('/users/sync', { allowsGuests: true }, completeProfile)

  server.get('/users/:id', { allowsGuests: true }, (call) =>
    serializeVisiblePerson(call, peopleOf(call.state).find(call.param('id'))),
  )
  server.get('/users/user-id/:id', { allowsGuests: true }, (call) =>
    serializeVisiblePerson(call, peopleOf(call.state).find(call.param('id'))),
  )

  server.post('/users/:id', (call) => {
    const person = requireOwnProfile(call)
    const changes = readProfileChanges(call)
    // Runs after the fields were read, so a refused form does not save its image.
    const image = call.saveFile('image')
    Object.assign(person, changes, image && { image })
    return serializeMe(call.state, person)
  })

  server.patch('/users/:id/username', (call) => {
    const person = requireOwnProfile(call)
    person.username = readUsername(call, peopleOf(call.state), person)
    return serializeMe(call.state, person)
  })

  server.post('/users/:id/profile-video', (call) => {
    const person = requireOwnProfile(call)
    const video = call.file('video')
    // Without a file the optional chain gives undefined, so a missing video is refused like a
    // wrong type.
    if (!video?.mimeType.startsWith('video/')) throw new HttpError(400, 'Please choose a video.')
    // This server cannot convert videos, so every profile video becomes the same GIF.
    person.image = '/media/gifs/cat-wave.gif'
    return serializeMe(call.state, person)
  })

  server.post('/users/:id/cover-photos', (call) => {
    const person = requireOwnProfile(call)
    person.cover_photos = readCovers(call, person.cover_photos)
    return serializeMe(call.state, person)
  })
}
