import { Records } from '../frame/records'
import { roomOf } from '../frame/sockets'
import { notify } from '../notifications/notices'
import type { Person } from '../world/person'
import { newToken } from '../world/secrets'
import { type World, worldPart } from '../world/world'
import { seedDevices } from './seedDevices'

const tenMinutes = 10 * 60_000

export type TrustedDevice = {
  id: string
  person: number
  deviceId: string
  deviceName: string
  platform: string
  ipAddress: string
  lastSeenAt: string
  lastCountryCode: string
}

type ApprovalStatus = 'PENDING' | 'APPROVED' | 'DENIED' | 'EXPIRED'

/** A sign-in on a new device that must be approved on a trusted one. */
export type HeldSignIn = {
  /** Sent to the app as `requestToken`. */
  id: string
  person: number
  status: ApprovalStatus
  /** Missing if the request had no device headers. */
  deviceId?: string
  deviceName: string
  ipAddress: string
  countryCode: string
  riskLevel: 'low' | 'medium' | 'high'
  riskReasons: string[]
  createdAt: string
  expiresAt: string
}

export const devicesOf = worldPart((world) => {
  const devices = new Records<TrustedDevice>('device')
  const signIns = new Records<HeldSignIn>('sign-in')
  seedDevices(world, devices, signIns)
  /** Removed devices: `needsApproval` is true for them, even if `approve_new_devices` is off. */
  const removed = new Set<string>()
  return { devices, signIns, removed }
})

export const trustedDevices = (world: World, person: Person) =>
  devicesOf(world)
    .devices.where((device) => device.person === person.id)
    .sort((one, other) => other.lastSeenAt.localeCompare(one.lastSeenAt))

export const trustedDevice = (world: World, person: Person, deviceId: string | undefined) =>
  trustedDevices(world, person).find((device) => device.deviceId === deviceId)

/** The device that a request comes from. */
export type Origin = { deviceId?: string; deviceName: string; platform: string; ipAddress: string }

const idOf = (person: number, deviceId: string | undefined) => `${person} ${deviceId}`

export function removeDevice(world: World, device: TrustedDevice) {
  devicesOf(world).devices.remove(device)
  devicesOf(world).removed.add(device.id)
}

/** Whether a sign-in on this device must be approved on a trusted one. */
export function needsApproval(world: World, person: Person, deviceId: string | undefined) {
  if (devicesOf(world).removed.has(idOf(person.id, deviceId))) return true
  if (!person.approve_new_devices || trustedDevice(world, person, deviceId)) return false
  return trustedDevices(world, person).length > 0
}

export function trustDevice(world: World, person: Person, origin: Origin) {
  const { deviceId } = origin
  if (!deviceId) return
  const { devices, removed } = devicesOf(world)
  removed.delete(idOf(person.id, deviceId))
  const lastSeenAt = new Date().toISOString()
  const known = trustedDevice(world, person, deviceId)
  if (known) Object.assign(known, origin, { lastSeenAt })
  else
    devices.add({
      ...origin,
      id: idOf(person.id, deviceId),
      person: person.id,
      deviceId,
      lastSeenAt,
      lastCountryCode: person.country,
    })
}

/** Returns this device's pending sign-in. If there is none, creates it and notifies the person. */
export function holdSignIn(world: World, person: Person, origin: Origin): HeldSignIn {
  const { signIns } = devicesOf(world)
  const waiting = signIns.first(
    (signIn) =>
      signIn.person === person.id &&
      signIn.status === 'PENDING' &&
      signIn.deviceId === origin.deviceId,
  )
  if (waiting && origin.deviceId) return waiting
  const now = Date.now()
  const signIn = signIns.add({
    id: newToken(),
    person: person.id,
    status: 'PENDING',
    deviceId: origin.deviceId,
    deviceName: origin.deviceName,
    ipAddress: origin.ipAddress,
    countryCode: person.country,
    riskLevel: 'low',
    riskReasons: ['This device has not been used to log in before.'],
    createdAt: new Date(now).toISOString(),
    expiresAt: new Date(now + tenMinutes).toISOString(),
  })
  world.later(tenMinutes, () => decide(world, signIn, 'EXPIRED'))
  const shown = showSignIn(world, signIn)
  world.outside.emit([roomOf.person(person.id)], 'device_approval_requested', shown)
  notify(world, person, { type: 'DEVICE_APPROVAL_REQUEST' }, { requestToken: signIn.id })
  return signIn
}

export function decide(world: World, signIn: HeldSignIn, status: ApprovalStatus) {
  if (signIn.status !== 'PENDING') return
  signIn.status = status
  world.outside.emit([roomOf.signIn(signIn.id)], 'device_approval_status_changed', {
    requestToken: signIn.id,
    status,
  })
}

export function showSignIn(world: World, signIn: HeldSignIn) {
  const { id, person, status: _status, ...shown } = signIn
  const last = devicesOf(world)
    .devices.where((device) => device.person === person)
    .reduce<TrustedDevice | undefined>(
      (latest, device) => (latest && latest.lastSeenAt > device.lastSeenAt ? latest : device),
      undefined,
    )
  return {
    ...shown,
    requestToken: id,
    deviceId: signIn.deviceId ?? 'unknown',
    isSuspiciousLocation: last !== undefined && last.lastCountryCode !== signIn.countryCode,
    lastApprovedDeviceName: last?.deviceName,
    lastApprovedAt: last?.lastSeenAt,
    lastApprovedCountryCode: last?.lastCountryCode,
    lastApprovedIpAddress: last?.ipAddress,
  }
}
