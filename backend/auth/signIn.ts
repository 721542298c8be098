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

/** Whether the device's sign-in was approved. Deletes the approval, as it is valid only once. */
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
 * Signs in a person whose password, code or Google account was already checked. Returns a session,
 * or a challenge if the device must be approved first. Signing in by code needs no approval.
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

/** Signs the person out on all devices, or on one, and closes their connections. */
export function endSessions(world: World, person: Person, deviceId?: string) {
  sessionsOf(world).end(person.id, deviceId)
  pushTokensOf(world).drop(person.id, deviceId)
  world.outside.disconnect(person, deviceId)
}
