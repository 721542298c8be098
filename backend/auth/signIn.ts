import type { Call } from '../frame/call'
import { serializeMe } from '../people/serialize'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import { pushTokensOf } from '../state/pushTokens'
import type { ServerState } from '../state/serverState'
import {
  accessTokenSeconds,
  refreshTokenSeconds,
  type Session,
  sessionsOf,
} from '../state/sessions'
import {
  devicesOf,
  needsApproval,
  type PendingSignIn,
  type RequestDevice,
  requestApproval,
  trustDevice,
} from './devices'

export const serializeSession = (state: ServerState, session: Session) => ({
  token: session.token,
  refreshToken: session.refreshToken,
  tokenType: 'Bearer',
  expiresIn: accessTokenSeconds,
  refreshExpiresIn: refreshTokenSeconds,
  roles: ['user'],
  scopes: [],
  user: serializeMe(state, peopleOf(state).get(session.personId)),
})

const serializeChallenge = (signIn: PendingSignIn) => ({
  requiresApproval: true,
  requestToken: signIn.id,
  approvalStatus: signIn.status,
  message: 'Please approve this login on a device that you have used before.',
  deviceName: signIn.deviceName,
  expiresAt: signIn.expiresAt,
})

const readDevice = ({ device, request }: Call): RequestDevice => ({
  deviceId: device?.id,
  deviceName: device?.name ?? 'Unknown device',
  platform: /mozilla/i.test(request.headers['user-agent'] ?? '') ? 'Browser' : 'Android',
  ipAddress: request.ip,
})

/** Whether the device's sign-in was approved. Deletes the approval, as it is valid only once. */
function consumeApproval(
  state: ServerState,
  person: Person,
  deviceId: string | undefined,
): boolean {
  const { signIns } = devicesOf(state)
  const approved = signIns.findFirst(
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
  const { state } = call
  const device = readDevice(call)
  const isAllowed =
    byCode ||
    !needsApproval(state, person, device.deviceId) ||
    consumeApproval(state, person, device.deviceId)
  if (!isAllowed) return serializeChallenge(requestApproval(state, person, device))
  return startSession(state, person, device)
}

export function startSession(state: ServerState, person: Person, device: RequestDevice) {
  trustDevice(state, person, device)
  return serializeSession(state, sessionsOf(state).start(person, device.deviceId))
}

/** Signs the person out on all devices, or on one, and closes their connections. */
export function endSessions(state: ServerState, person: Person, deviceId?: string) {
  sessionsOf(state).end(person.id, deviceId)
  pushTokensOf(state).removeAll(person.id, deviceId)
  state.services.disconnect(person, deviceId)
}
