import {
  accountOf,
  createAccount,
  freeUsername,
  internationalPhone,
  newPassword,
  sentContact,
} from '../auth/accounts'
import { showSession, signIn } from '../auth/signIn'
import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { peopleOf } from '../world/people'
import { namesOf, type Person } from '../world/person'
import { relationsOf } from '../world/relations'
import { hashSecret, isSecret } from '../world/secrets'
import { sentCovers } from './covers'
import { showMe, showPerson } from './show'
import { newUsername } from './username'

const genders = ['male', 'female', 'others'] as const
const bloodGroups = ['A+', 'A-', 'B+', 'B-', 'O+', 'O-', 'AB+', 'AB-'] as const

/** Stores a birthday as noon UTC, so that time zones don't shift it to another day. */
function birthday(text: string): string {
  const date = new Date(text)
  if (Number.isNaN(date.getTime()) || date.getTime() > Date.now())
    throw new Refusal(400, 'This is no birthday.')
  return `${date.toISOString().slice(0, 10)}T12:00:00.000Z`
}

/** Reads the changes of a profile form. Refuses invalid ones before anything is stored. */
function profileChanges(call: Call): Partial<Person> {
  const text = (name: string) => call.needed(name).trim()
  const changes = call.changes<Partial<Person>>({
    bio: text,
    gender: (name) => call.choice(name, genders),
    blood_group: (name) => call.choice(name, bloodGroups),
    date_of_birth: (name) => birthday(text(name)),
    location: text,
    latitude: (name) => call.number(name),
    longitude: (name) => call.number(name),
  })
  return call.has('name') ? { ...changes, ...namesOf(call.needed('name')) } : changes
}

/** The caller. Answers 403 if the profile in the path is not their own. */
function ownProfile(call: Call): Person {
  if (peopleOf(call.world).find(call.param('id')) !== call.me)
    throw new Refusal(403, 'You can only change your own profile.')
  return call.me
}

/** Completes a registration. Guests: finds their account by e-mail or phone, or creates it. */
function completeProfile(call: Call) {
  const { world, session } = call
  const email = call.text('email')?.trim().toLowerCase()
  const phone = internationalPhone(call.text('phone_number') ?? '')
  const contacts = { ...(email && { email }), ...(phone && { phone_number: phone }) }
  const owners = [
    email ? accountOf(world, { email }) : undefined,
    phone ? accountOf(world, { phone_number: phone }) : undefined,
  ].filter((owner) => owner !== undefined)
  const known = call.viewer ?? owners[0]
  if (owners.some((owner) => owner !== known))
    throw new Refusal(409, 'Somebody else uses this e-mail address or number.')

  const password = call.text('password') ? newPassword(call, 'password') : undefined
  if (!call.viewer && known && !isSecret(password ?? '', known.password))
    throw new Refusal(400, 'This account exists already. Its password is another one.')
  if (!known && !password) throw new Refusal(400, 'Please choose a password.')

  const changes = {
    ...profileChanges(call),
    ...contacts,
    country: call.text('country') || known?.country || 'BD',
    isProfileComplete: true,
  }
  const person = known ?? createAccount(world, sentContact(call), { password })
  // The user name of a new account is provisional until its person enters a name.
  if (!person.isProfileComplete && changes.name)
    person.username = freeUsername(peopleOf(world), changes.name, person.username)
  Object.assign(person, changes)
  if (!person.password && password) person.password = hashSecret(password)
  return session ? showSession(world, session) : signIn(call, person)
}

function showVisible(call: Call, person: Person | undefined) {
  if (!person || relationsOf(call.world).areBlocked(call.viewer?.id, person.id))
    throw new Refusal(404, 'This person is not available.')
  if (person === call.viewer) return showMe(call.world, person)
  return showPerson(call.world, person, call.viewer)
}

export function registerProfiles(server: Frame) {
  server.post('/users/sync', { open: true }, completeProfile)

  server.get('/users/:id', { open: true }, (call) =>
    showVisible(call, peopleOf(call.world).find(call.param('id'))),
  )
  server.get('/users/user-id/:id', { open: true }, (call) =>
    showVisible(call, peopleOf(call.world).find(call.param('id'))),
  )

  server.post('/users/:id', (call) => {
    const person = ownProfile(call)
    const changes = profileChanges(call)
    const image = call.saveFile('image')
    Object.assign(person, changes, image && { image })
    return showMe(call.world, person)
  })

  server.patch('/users/:id/username', (call) => {
    const person = ownProfile(call)
    person.username = newUsername(call, peopleOf(call.world), person)
    return showMe(call.world, person)
  })

  server.post('/users/:id/profile-video', (call) => {
    const person = ownProfile(call)
    const video = call.file('video')
    if (!video?.mimeType.startsWith('video/')) throw new Refusal(400, 'Please choose a video.')
    // This server cannot convert videos, so every profile video becomes the same GIF.
    person.image = '/media/gifs/cat-wave.gif'
    return showMe(call.world, person)
  })

  server.post('/users/:id/cover-photos', (call) => {
    const person = ownProfile(call)
    person.cover_photos = sentCovers(call, person.cover_photos)
    return showMe(call.world, person)
  })
}
