import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Refusal, Reply } from '../frame/refusal'
import { roomOf } from '../frame/sockets'
import { showMe } from '../people/show'
import { needRightGuess } from '../world/guesses'
import { peopleOf } from '../world/people'
import { hashSecret, isSecret } from '../world/secrets'
import { sessionsOf } from '../world/sessions'
import { settingsOf } from '../world/settings'
import { accountOf, contactText, createAccount, newPassword, sentContact } from './accounts'
import { checkCode, dropCodes, sendCode } from './codes'
import {
  decide,
  devicesOf,
  removeDevice,
  showSignIn,
  trustedDevice,
  trustedDevices,
} from './devices'
import { endSessions, showSession, signIn } from './signIn'

/** For calls that must work without a session, or with an expired one. */
const signedOut = { ignoresBearer: true }

export function register(server: Frame) {
  server.get('/app/version', signedOut, ({ world }) => {
    const { minimumVersion, latestVersion, androidStoreUrl, storeUrl, message, regionControl } =
      settingsOf(world)
    return { minimumVersion, latestVersion, androidStoreUrl, storeUrl, message, regionControl }
  })
  server.get('/auth/me', ({ world, me }) => ({
    user: showMe(world, me),
    app_config: { reaction_mode: settingsOf(world).reaction_mode },
  }))

  registerSignIn(server)
  registerSignUp(server)
  registerPasswords(server)
  registerDevices(server)
}

function registerSignIn(server: Frame) {
  server.post('/auth/login', signedOut, (call) => {
    const { world } = call
    const contact = sentContact(call)
    const person = accountOf(world, contact)
    const isRight = isSecret(call.text('password') ?? '', person?.password)
    const secret = `password ${person?.id ?? contactText(contact)}`
    needRightGuess(world, secret, isRight, 'The account or the password is wrong.')
    return signIn(call, peopleOf(world).get(person?.id))
  })

  server.post('/auth/google', signedOut, (call) => {
    const { world } = call
    const account = world.outside.googleAccount(world, call.needed('firebaseToken'))
    if (!account) throw new Refusal(400, 'This login could not be confirmed.')
    const contact = { email: account.email.toLowerCase() }
    const name = call.text('name') || account.name
    const image = call.text('photoUrl') || account.photo
    return signIn(call, accountOf(world, contact) ?? createAccount(world, contact, { name, image }))
  })

  server.post('/auth/refresh', signedOut, (call) => {
    const session = sessionsOf(call.world).refresh(call.text('refreshToken') ?? '')
    if (!session) throw new Refusal(401, 'Refresh token expired')
    return showSession(call.world, session)
  })

  for (const path of ['/auth/send-otp', '/auth/send-phone-otp'])
    server.post(path, signedOut, (call) => sendCode(call.world, sentContact(call)))

  for (const path of ['/auth/verify-otp', '/auth/verify-phone-otp'])
    server.post(path, signedOut, (call) => {
      const contact = sentContact(call)
      checkCode(call.world, contact, call.text('otp'))
      dropCodes(call.world, contact)
      const person = accountOf(call.world, contact)
      if (!person) return new Reply(undefined, { beside: { verified: true } })
      return signIn(call, person, { byCode: true })
    })
}

function registerSignUp(server: Frame) {
  server.post('/auth/signup-v2/check', signedOut, (call) => {
    const { world } = call
    const contact = sentContact(call)
    const password = newPassword(call, 'password')
    if (accountOf(world, contact)) return { exists: true }
    const needsNoCode = 'email' in contact && contact.email.endsWith('@instant.test')
    if (needsNoCode) return signIn(call, createAccount(world, contact, { password }))
    sendCode(world, contact)
    return { needsOtp: true }
  })

  server.post('/auth/signup-v2/verify-otp', signedOut, (call) => {
    const { world } = call
    const contact = sentContact(call)
    const password = newPassword(call, 'password')
    checkCode(world, contact, call.text('otp'))
    if (accountOf(world, contact)) throw new Refusal(409, 'This account exists already.')
    dropCodes(world, contact)
    return signIn(call, createAccount(world, contact, { password }), { byCode: true })
  })
}

function registerPasswords(server: Frame) {
  server.post('/auth/forgot-password', signedOut, (call) => {
    sendCode(call.world, sentContact(call))
    return new Reply(undefined, { message: 'If there is such an account, a code is on its way.' })
  })

  server.post('/auth/reset-password', signedOut, (call) => {
    const { world } = call
    const contact = sentContact(call)
    const password = newPassword(call, 'newPassword')
    checkCode(world, contact, call.text('otp'))
    dropCodes(world, contact)
    const person = accountOf(world, contact)
    if (!person) return
    person.password = hashSecret(password)
    endSessions(world, person)
  })

  server.post('/auth/change-password', (call) => {
    const isRight = isSecret(call.text('currentPassword') ?? '', call.me.password)
    const secret = `password ${call.me.id}`
    needRightGuess(call.world, secret, isRight, 'Your current password is wrong.')
    call.me.password = hashSecret(newPassword(call, 'newPassword'))
  })
}

function registerDevices(server: Frame) {
  server.get('/auth/device-approvals/:requestToken/status', signedOut, (call) => {
    const { status } = devicesOf(call.world).signIns.get(call.param('requestToken'))
    return { status, message: statusMessages[status] }
  })
  server.sockets.on('join_device_approval_request', (visitor, requestToken) => {
    visitor.join(roomOf.signIn(String(requestToken)))
  })

  server.get('/auth/device-approvals/pending', ({ world, me }) => ({
    pendingApprovals: devicesOf(world)
      .signIns.newestFirst()
      .filter(({ person, status }) => person === me.id && status === 'PENDING')
      .map((held) => showSignIn(world, held)),
  }))
  server.post('/auth/device-approvals/approve', (call) =>
    decide(call.world, heldSignIn(call), 'APPROVED'),
  )
  server.post('/auth/device-approvals/deny', (call) =>
    decide(call.world, heldSignIn(call), 'DENIED'),
  )

  server.get('/auth/devices', ({ world, me, session }) => ({
    devices: trustedDevices(world, me).map(({ id: _id, person: _person, ...device }) => ({
      ...device,
      isCurrent: device.deviceId === session?.deviceId,
    })),
  }))
  server.delete('/auth/devices/:deviceId', (call) => {
    const { world, me } = call
    const device = trustedDevice(world, me, call.param('deviceId'))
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
function heldSignIn(call: Call) {
  const { world, me, session } = call
  const signIn = devicesOf(world).signIns.get(call.needed('requestToken'))
  if (signIn.person !== me.id) throw new Refusal(404, 'This login request is no longer available.')
  const isOther = session?.deviceId !== signIn.deviceId
  if (!isOther || !trustedDevice(world, me, session?.deviceId))
    throw new Refusal(403, 'Only another device that you trust can decide this.')
  if (signIn.status !== 'PENDING')
    throw new Refusal(409, 'This login request has already been answered.')
  return signIn
}
