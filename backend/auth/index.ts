import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Refusal, Reply } from '../frame/refusal'
import { roomOf } from '../frame/sockets'
import { serializeMe } from '../people/serialize'
import { checkAttempt } from '../world/attempts'
import { peopleOf } from '../world/people'
import { hashSecret, matchesSecret } from '../world/secrets'
import { sessionsOf } from '../world/sessions'
import { settingsOf } from '../world/settings'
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
  server.get('/app/version', withoutSession, ({ world }) => {
    const { minimumVersion, latestVersion, androidStoreUrl, storeUrl, message, regionControl } =
      settingsOf(world)
    return { minimumVersion, latestVersion, androidStoreUrl, storeUrl, message, regionControl }
  })
  server.get('/auth/me', ({ world, me }) => ({
    user: serializeMe(world, me),
    app_config: { reaction_mode: settingsOf(world).reaction_mode },
  }))

  registerSignIn(server)
  registerSignUp(server)
  registerPasswords(server)
  registerDevices(server)
}

function registerSignIn(server: ApiServer) {
  server.post('/auth/login', withoutSession, (call) => {
    const { world } = call
    const contact = readContact(call)
    const person = findAccount(world, contact)
    const isRight = matchesSecret(call.text('password') ?? '', person?.password)
    const attemptKey = `password ${person?.id ?? contactText(contact)}`
    checkAttempt(world, attemptKey, isRight, 'The account or the password is wrong.')
    return signIn(call, peopleOf(world).get(person?.id))
  })

  server.post('/auth/google', withoutSession, (call) => {
    const { world } = call
    const account = world.services.googleAccount(world, call.required('firebaseToken'))
    if (!account) throw new Refusal(400, 'This login could not be confirmed.')
    const contact = { email: account.email.toLowerCase() }
    const name = call.text('name') || account.name
    const image = call.text('photoUrl') || account.photo
    return signIn(
      call,
      findAccount(world, contact) ?? createAccount(world, contact, { name, image }),
    )
  })

  server.post('/auth/refresh', withoutSession, (call) => {
    const session = sessionsOf(call.world).refresh(call.text('refreshToken') ?? '')
    if (!session) throw new Refusal(401, 'Refresh token expired')
    return serializeSession(call.world, session)
  })

  for (const path of ['/auth/send-otp', '/auth/send-phone-otp'])
    server.post(path, withoutSession, (call) => sendCode(call.world, readContact(call)))

  for (const path of ['/auth/verify-otp', '/auth/verify-phone-otp'])
    server.post(path, withoutSession, (call) => {
      const contact = readContact(call)
      checkCode(call.world, contact, call.text('otp'))
      invalidateCodes(call.world, contact)
      const person = findAccount(call.world, contact)
      if (!person) return new Reply(undefined, { extraFields: { verified: true } })
      return signIn(call, person, { byCode: true })
    })
}

function registerSignUp(server: ApiServer) {
  server.post('/auth/signup-v2/check', withoutSession, (call) => {
    const { world } = call
    const contact = readContact(call)
    const password = readNewPassword(call, 'password')
    if (findAccount(world, contact)) return { exists: true }
    const needsNoCode = 'email' in contact && contact.email.endsWith('@instant.test')
    if (needsNoCode) return signIn(call, createAccount(world, contact, { password }))
    sendCode(world, contact)
    return { needsOtp: true }
  })

  server.post('/auth/signup-v2/verify-otp', withoutSession, (call) => {
    const { world } = call
    const contact = readContact(call)
    const password = readNewPassword(call, 'password')
    checkCode(world, contact, call.text('otp'))
    if (findAccount(world, contact)) throw new Refusal(409, 'This account exists already.')
    invalidateCodes(world, contact)
    return signIn(call, createAccount(world, contact, { password }), { byCode: true })
  })
}

function registerPasswords(server: ApiServer) {
  server.post('/auth/forgot-password', withoutSession, (call) => {
    sendCode(call.world, readContact(call))
    return new Reply(undefined, { message: 'If there is such an account, a code is on its way.' })
  })

  server.post('/auth/reset-password', withoutSession, (call) => {
    const { world } = call
    const contact = readContact(call)
    const password = readNewPassword(call, 'newPassword')
    checkCode(world, contact, call.text('otp'))
    invalidateCodes(world, contact)
    const person = findAccount(world, contact)
    if (!person) return
    person.password = hashSecret(password)
    endSessions(world, person)
  })

  server.post('/auth/change-password', (call) => {
    const isRight = matchesSecret(call.text('currentPassword') ?? '', call.me.password)
    const attemptKey = `password ${call.me.id}`
    checkAttempt(call.world, attemptKey, isRight, 'Your current password is wrong.')
    call.me.password = hashSecret(readNewPassword(call, 'newPassword'))
  })
}

function registerDevices(server: ApiServer) {
  server.get('/auth/device-approvals/:requestToken/status', withoutSession, (call) => {
    const { status } = devicesOf(call.world).signIns.get(call.param('requestToken'))
    return { status, message: statusMessages[status] }
  })
  server.sockets.on('join_device_approval_request', (client, requestToken) => {
    client.join(roomOf.signIn(String(requestToken)))
  })

  server.get('/auth/device-approvals/pending', ({ world, me }) => ({
    pendingApprovals: devicesOf(world)
      .signIns.newestFirst()
      .filter(({ person, status }) => person === me.id && status === 'PENDING')
      .map((pending) => serializeSignIn(world, pending)),
  }))
  server.post('/auth/device-approvals/approve', (call) =>
    decideSignIn(call.world, findPendingSignIn(call), 'APPROVED'),
  )
  server.post('/auth/device-approvals/deny', (call) =>
    decideSignIn(call.world, findPendingSignIn(call), 'DENIED'),
  )

  server.get('/auth/devices', ({ world, me, session }) => ({
    devices: trustedDevicesOf(world, me).map(({ id: _id, person: _person, ...device }) => ({
      ...device,
      isCurrent: device.deviceId === session?.deviceId,
    })),
  }))
  server.delete('/auth/devices/:deviceId', (call) => {
    const { world, me } = call
    const device = findTrustedDevice(world, me, call.param('deviceId'))
    if (!device) throw new Refusal(404, 'This device is not logged in.')
    removeDevice(world, device)
    endSessions(world, me, device.deviceId)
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
  const { world, me, session } = call
  const signIn = devicesOf(world).signIns.get(call.required('requestToken'))
  if (signIn.person !== me.id) throw new Refusal(404, 'This login request is no longer available.')
  const isOtherDevice = session?.deviceId !== signIn.deviceId
  if (!isOtherDevice || !findTrustedDevice(world, me, session?.deviceId))
    throw new Refusal(403, 'Only another device that you trust can decide this.')
  if (signIn.status !== 'PENDING')
    throw new Refusal(409, 'This login request has already been answered.')
  return signIn
}
