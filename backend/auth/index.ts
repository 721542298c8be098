/*
 * Answers the calls for signing in, signing up, passwords and devices. Once a handler has settled
 * who the person is, it calls `signIn`, which returns a session, or a challenge if the device must
 * be approved first. The device routes complete that challenge: another device approves it, and
 * the waiting one repeats its login. The results of `checkAttempt` and `checkCode` are not used,
 * so they can stop a handler only by throwing, and whatever must not happen after a failed check
 * has to come below them.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HandlerResult, HttpError } from '../frame/httpError'
import { roomOf } from '../frame/sockets'
import { serializeMe } from '../people/serialize'
import { checkAttempt } from '../state/attempts'
import { peopleOf } from '../state/people'
import { hashSecret, matchesSecret } from '../state/secrets'
import { sessionsOf } from '../state/sessions'
import { settingsOf } from '../state/settings'
import { contactText, createAccount, findAccount, readContact, readNewPassword } from './accounts'
import { checkCode, invalidateCodes, sendCode } from './codes'
import {
  decideSignIn,
  devicesOf,
  findTrustedDevice,
  removeDevice,
  serializeSignIn,
  trustedDevicesOf,
} from './devices'
import { endSessions, serializeSession, signIn } from './signIn'

/** For calls that must work without a session, or with an expired one. */
const withoutSession = { ignoresToken: true }

export function register(server: ApiServer) {
  server.get('/app/version', withoutSession, ({ state }) => {
    const { minimumVersion, latestVersion, androidStoreUrl, storeUrl, message, regionControl } =
      settingsOf(state)
    return { minimumVersion, latestVersion, androidStoreUrl, storeUrl, message, regionControl }
  })
  server.get('/auth/me', ({ state, me }) => ({
    user: serializeMe(state, me),
    app_config: { reaction_mode: settingsOf(state).reaction_mode },
  }))

  registerSignInRoutes(server)
  registerSignUpRoutes(server)
  registerPasswordRoutes(server)
  registerDeviceRoutes(server)
}

function registerSignInRoutes(server: ApiServer) {
  server.post('/auth/login', withoutSession, (call) => {
    const { state } = call
    const contact = readContact(call)
    const person = findAccount(state, contact)
    const isCorrect = matchesSecret(call.text('password') ?? '', person?.password)
    // Tries for a known account are filed under its `id`, whichever contact was typed, for example
    // `password 101`. `/auth/change-password` builds the same key, so both routes share it. An
    // unknown contact is filed under its own text and gets the same message as a wrong password.
    const attemptKey = `password ${person?.id ?? contactText(contact)}`
    checkAttempt(state, attemptKey, isCorrect, 'The account or the password is wrong.')
    return signIn(call, peopleOf(state).get(person?.id))
  })

  server.post('/auth/google', withoutSession, (call) => {
    const { state } = call
    const account = state.services.findGoogleAccount(state, call.required('firebaseToken'))
    if (!account) throw new HttpError(400, 'This login could not be confirmed.')
    const contact = { email: account.email.toLowerCase() }
    // `||` instead of `??` lets an empty name from the app fall back to the Google account's. Name
    // and image matter only for a new account, as an existing one is signed in unchanged.
    const name = call.text('name') || account.name
    const image = call.text('photoUrl') || account.photo
    return signIn(
      call,
      findAccount(state, contact) ?? createAccount(state, contact, { name, image }),
    )
  })

  server.post('/auth/refresh', withoutSession, (call) => {
    // Renewing does not go through `signIn`, so it neither asks for device approval nor calls
    // `trustDevice`.
    const session = sessionsOf(call.state).refresh(call.text('refreshToken') ?? '')
    if (!session) throw new HttpError(401, 'Refresh token expired')
    return serializeSession(call.state, session)
  })

  for (const path of ['/auth/send-otp', '/auth/send-phone-otp'])
    server.post(path, withoutSession, (call) => sendCode(call.state, readContact(call)))

  for (const path of ['/auth/verify-otp', '/auth/verify-phone-otp'])
    server.post(path, withoutSession, (call) => {
      const contact = readContact(call)
      checkCode(call.state, contact, call.text('otp'))
      // The code is spent before the account is looked up, so it is used up in both outcomes.
      // Without an account, the caller only learns that the contact is verified, and gets no
      // session.
      invalidateCodes(call.state, contact)
      const person = findAccount(call.state, contact)
      if (!person) return new HandlerResult(undefined, { topLevelFields: { verified: true } })
      return signIn(call, person, { byCode: true })
    })
}

function registerSignUpRoutes(server: ApiServer) {
  server.post('/auth/signup-v2/check', withoutSession, (call) => {
    const { state } = call
    const contact = readContact(call)
    // Read before a code is sent, so a refused password costs no code. It is not kept for the
    // second step, so the app must send it again to `verify-otp`.
    const password = readNewPassword(call, 'password')
    if (findAccount(state, contact)) return { exists: true }
    const needsNoCode = 'email' in contact && contact.email.endsWith('@instant.test')
    if (needsNoCode) return signIn(call, createAccount(state, contact, { password }))
    sendCode(state, contact)
    return { needsOtp: true }
  })

  server.post('/auth/signup-v2/verify-otp', withoutSession, (call) => {
    const { state } = call
    const contact = readContact(call)
    const password = readNewPassword(call, 'password')
    checkCode(state, contact, call.text('otp'))
    // Looks again, because the account may have been created since the first step. Throwing here
    // leaves the code unspent.
    if (findAccount(state, contact)) throw new HttpError(409, 'This account exists already.')
    invalidateCodes(state, contact)
    return signIn(call, createAccount(state, contact, { password }), { byCode: true })
  })
}

function registerPasswordRoutes(server: ApiServer) {
  server.post('/auth/forgot-password', withoutSession, (call) => {
    sendCode(call.state, readContact(call))
    return new HandlerResult(undefined, {
      message: 'If there is such an account, a code is on its way.',
    })
  })

  server.post('/auth/reset-password', withoutSession, (call) => {
    const { state } = call
    const contact = readContact(call)
    // Read before the code is checked and spent, so that the same code still works after a refused
    // password.
    const password = readNewPassword(call, 'newPassword')
    checkCode(state, contact, call.text('otp'))
    invalidateCodes(state, contact)
    const person = findAccount(state, contact)
    if (!person) return
    person.password = hashSecret(password)
    endSessions(state, person)
  })

  server.post('/auth/change-password', (call) => {
    const isCorrect = matchesSecret(call.text('currentPassword') ?? '', call.me.password)
    const attemptKey = `password ${call.me.id}`
    checkAttempt(call.state, attemptKey, isCorrect, 'Your current password is wrong.')
    // Runs only if `checkAttempt` let the current password pass. If the new one is refused,
    // nothing is assigned and the old hash stays.
    call.me.password = hashSecret(readNewPassword(call, 'newPassword'))
  })
}

function registerDeviceRoutes(server: ApiServer) {
  server.get('/auth/device-approvals/:requestToken/status', withoutSession, (call) => {
    // The waiting device has no session yet, so the request token alone names its sign-in.
    // `APPROVED` does not bring a session by itself: the device must log in again, and
    // `consumeApproval` then finds the approval by person and device id and removes it.
    const { status } = devicesOf(call.state).signIns.get(call.param('requestToken'))
    return { status, message: statusMessages[status] }
  })
  server.sockets.on('join_device_approval_request', (client, requestToken) => {
    client.join(roomOf.signIn(String(requestToken)))
  })

  server.get('/auth/device-approvals/pending', ({ state, me }) => ({
    pendingApprovals: devicesOf(state)
      .signIns.newestFirst()
      .filter(({ person, status }) => person === me.id && status === 'PENDING')
      .map((pending) => serializeSignIn(state, pending)),
  }))
  server.post('/auth/device-approvals/approve', (call) =>
    decideSignIn(call.state, findPendingSignIn(call), 'APPROVED'),
  )
  server.post('/auth/device-approvals/deny', (call) =>
    decideSignIn(call.state, findPendingSignIn(call), 'DENIED'),
  )

  server.get('/auth/devices', ({ state, me, session }) => ({
    devices: trustedDevicesOf(state, me).map(({ id: _id, person: _person, ...device }) => ({
      ...device,
      isCurrent: device.deviceId === session?.deviceId,
    })),
  }))
  server.delete('/auth/devices/:deviceId', (call) => {
    const { state, me } = call
    const device = findTrustedDevice(state, me, call.param('deviceId'))
    if (!device) throw new HttpError(404, 'This device is not logged in.')
    removeDevice(state, device)
    // The device id limits this to one device. Without it, the person would be signed out
    // everywhere.
    endSessions(state, me, device.deviceId)
  })
}

const statusMessages = {
  PENDING: 'Waiting for your other device.',
  APPROVED: 'Your other device has approved this login.',
  DENIED: 'Your other device has declined this login.',
  EXPIRED: 'Nobody answered in time.',
}

/** The pending sign-in to approve or deny. Only another trusted device of the person may do so. */
function findPendingSignIn(call: Call) {
  const { state, me, session } = call
  const signIn = devicesOf(state).signIns.get(call.required('requestToken'))
  if (signIn.person !== me.id)
    throw new HttpError(404, 'This login request is no longer available.')
  // In the sample data, person 103 may decide `farzana-far-away` from `rn-farzana`, which is
  // trusted and is not the waiting `rn-far-away`. Being another device is not enough, as that is
  // also true of one that was never trusted.
  const isOtherDevice = session?.deviceId !== signIn.deviceId
  if (!isOtherDevice || !findTrustedDevice(state, me, session?.deviceId))
    throw new HttpError(403, 'Only another device that you trust can decide this.')
  // An answer is final: a second one gets a 409, even if it is the same.
  if (signIn.status !== 'PENDING')
    throw new HttpError(409, 'This login request has already been answered.')
  return signIn
}
