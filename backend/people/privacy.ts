/*
 * Serves the caller's own privacy controls: who may see or contact them, the app lock, push
 * tokens, blocking and reports. The handlers act on `call.me`, so no route here takes the id of
 * the person whose settings change. Settings and the app lock live on the person's record, while
 * tokens, blocks and reports are kept in stores of the server state.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { checkAttempt } from '../state/attempts'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import { pushTokensOf } from '../state/pushTokens'
import { relationsOf } from '../state/relations'
import { hashSecret, matchesSecret } from '../state/secrets'
import { hidePresence } from './presence'
import { reportsOf } from './reports'
import { serializeAppLock } from './serialize'

const audiences = ['EVERYONE', 'FRIENDS', 'ONLY_ME'] as const

const serializePrivacySettings = (person: Person) => ({
  is_private_profile: person.is_private_profile,
  allow_messages_from: person.allow_messages_from,
  allow_friend_requests: person.allow_friend_requests,
  who_can_see_followers: person.who_can_see_followers,
  who_can_see_following: person.who_can_see_following,
  who_can_see_friends: person.who_can_see_friends,
  feed_filter_categories: person.feed_filter_categories,
})

export function registerPrivacyRoutes(server: ApiServer) {
  server.get('/users/privacy-settings', ({ me }) => serializePrivacySettings(me))
  server.patch('/users/privacy-settings', (call) => {
    const readAudience = (name: string) => call.choice(name, audiences)
    const changes = call.readChanges<Partial<ReturnType<typeof serializePrivacySettings>>>({
      is_private_profile: (name) => call.flag(name),
      allow_messages_from: (name) => call.choice(name, ['EVERYONE', 'FRIENDS_ONLY', 'NO_ONE']),
      allow_friend_requests: (name) => call.choice(name, ['EVERYONE', 'NO_ONE']),
      who_can_see_followers: readAudience,
      who_can_see_following: readAudience,
      who_can_see_friends: readAudience,
    })
    const filters = call.texts('feed_filter_categories')
    // `Object.assign` copies undefined values too, so without this filter a field that was read as
    // undefined would erase the stored setting.
    const validChanges = Object.entries(changes).filter(([, value]) => value !== undefined)
    // An empty list is truthy and replaces the stored categories; undefined leaves them as they
    // are.
    Object.assign(
      call.me,
      Object.fromEntries(validChanges),
      filters && { feed_filter_categories: filters },
    )
    return serializePrivacySettings(call.me)
  })

  registerAppLockRoutes(server)

  server.post('/users/fcm-token', (call) => {
    const device = { person: call.me.id, deviceId: call.session?.deviceId }
    pushTokensOf(call.state).add(call.required('token'), device)
  })
  server.delete('/users/fcm-token', (call) => {
    pushTokensOf(call.state).remove(call.required('token'), call.me.id)
  })

  server.post('/users/block', (call) => {
    const blocked = peopleOf(call.state).get(call.required('blockedId'))
    // Both sides are the stored records, so comparing the objects is enough.
    if (blocked === call.me) throw new HttpError(400, 'You can not block yourself.')
    relationsOf(call.state).block(call.me.id, blocked.id)
    // Blocking does not change anybody's `online` flag, so `setOnline` sends nothing. Each side
    // needs this event to stop showing the other as online.
    hidePresence(call.state, call.me, blocked)
  })

  server.post('/reports', (call) => {
    const reports = reportsOf(call.state)
    const type = call.choice('type', ['POST', 'COMMENT', 'USER'])
    const reason = call.choice('reason', reportReasons)
    // A missing type and a missing reason get the same answer, before anything is stored.
    if (!type || !reason) throw new HttpError(400, 'Please say what is wrong.')
    const target = call.required('targetId')
    const description = call.text('description') ?? ''
    reports.add({ id: reports.newId(), by: call.me.id, type, target, reason, description })
  })
}

/**
 * Declared below its use: the route handler reads it only when a request arrives, after the module
 * has been evaluated.
 */
const reportReasons = [
  'SPAM',
  'HARASSMENT',
  'HATE_SPEECH',
  'VIOLENCE',
  'NUDITY',
  'FALSE_INFORMATION',
  'SELF_HARM',
  'INTELLECTUAL_PROPERTY',
  'OTHER',
  'COPYRIGHT_CLAIM',
] as const

function registerAppLockRoutes(server: ApiServer) {
  // Shared by verifying and disabling. Disabling relies on it to throw for a wrong passcode,
  // because its next step removes the lock.
  const checkPasscode = (call: Call) => {
    const { state, me } = call
    if (!me.appLock) throw new HttpError(400, 'App lock is not enabled')
    const isCorrect = matchesSecret(call.text('passcode') ?? '', me.appLock.passcode)
    // The key contains the person's id, so attempts are tracked per person, across both routes
    // that check the passcode.
    checkAttempt(state, `PIN ${me.id}`, isCorrect, 'Incorrect passcode')
  }
  server.post('/users/app-lock', (call) => {
    const passcode = call.text('passcode') ?? ''
    // The passcode stays a string, so leading zeros count: `012345` is accepted, `12345` is not.
    if (!/^\d{6}$/.test(passcode)) throw new HttpError(400, 'A passcode has six digits.')
    call.me.appLock = { passcode: hashSecret(passcode), updatedAt: new Date().toISOString() }
    return serializeAppLock(call.me)
  })
  server.post('/users/app-lock/verify', (call) => {
    checkPasscode(call)
    return serializeAppLock(call.me)
  })
  server.post('/users/app-lock/disable', (call) => {
    checkPasscode(call)
    // Undefined is what `serializeAppLock` reports as a disabled lock.
    call.me.appLock = undefined
    return serializeAppLock(call.me)
  })
}
