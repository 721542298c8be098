import type { Call } from '../frame/call'
import { showMe } from '../people/show'
import { peopleOf } from '../world/people'
import type { Person } from '../world/person'
import { pushTokensOf } from '../world/pushTokens'
import { bearerSeconds, refreshSeconds, type Session, sessionsOf } from '../world/sessions'
import type { World } from '../world/world'
import {
  devicesOf,
  type HeldSignIn,
  holdSignIn,
  needsApproval,
  type Origin,
  trustDevice,
} from './devices'

export const showSession = (world: World, session: Session) => ({
  token: session.token,
  refreshToken: session.refreshToken,
  tokenType: 'Bearer',
  expiresIn: bearerSeconds,
  refreshExpiresIn: refreshSeconds,
  roles: ['user'],
  scopes: [],
  user: showMe(world, peopleOf(world).get(session.personId)),
})

const showChallenge = (signIn: HeldSignIn) => ({
  requiresApproval: true,
  requestToken: signIn.id,
  approvalStatus: signIn.status,
  message: 'Please approve this login on a device that you have used before.',
  deviceName: signIn.deviceName,
  expiresAt: signIn.expiresAt,
})

const originOfCall = ({ device, request }: Call): Origin => ({
  deviceId: device?.id,
  deviceName: device?.name ?? 'Unknown device',
  platform: /mozilla/i.test(request.headers['user-agent'] ?? '') ? 'Browser' : 'Android',
  ipAddress: request.ip,
})

/** An approved sign-in lets its device in once; from then on the device is trusted. */
function takeApproval(world: World, person: Person, deviceId: string | undefined): boolean {
  const { signIns } = devicesOf(world)
  const approved = signIns.first(
    (signIn) =>
      signIn.person === person.id && signIn.status === 'APPROVED' && signIn.deviceId === deviceId,
  )
  if (approved) signIns.remove(approved)
  return approved !== undefined
}

/**
 * Signs a person in whose password or code was right: gives a session, or a challenge while the
 * account wants its new devices approved. A proof by code counts as an approval.
 */
export function signIn(call: Call, person: Person, { byCode = false } = {}) {
  const { world } = call
  const origin = originOfCall(call)
  const mayEnter =
    byCode ||
    !needsApproval(world, person, origin.deviceId) ||
    takeApproval(world, person, origin.deviceId)
  if (!mayEnter) return showChallenge(holdSignIn(world, person, origin))
  return startSession(world, person, origin)
}

export function startSession(world: World, person: Person, origin: Origin) {
  trustDevice(world, person, origin)
  return showSession(world, sessionsOf(world).start(person, origin.deviceId))
}

/** Signs the person out everywhere, or on one device, and closes the connections there. */
export function endSessions(world: World, person: Person, deviceId?: string) {
  sessionsOf(world).end(person.id, deviceId)
  pushTokensOf(world).drop(person.id, deviceId)
  world.outside.disconnect(person, deviceId)
}
