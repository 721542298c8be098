/*
 * Keeps the devices that each person has signed in on, and the sign-ins that wait for approval
 * from one of them. A sign-in is first checked with `needsApproval`; if it must wait,
 * `requestApproval` creates a pending record and announces it, and `decideSignIn` closes it with a
 * decision or after ten minutes. `trustDevice` and `removeDevice` maintain the trusted devices and
 * the set of removed ones, which must stay in step.
 */
import { Records } from '../frame/records'
import { roomOf } from '../frame/sockets'
import { notify } from '../notifications/notices'
import type { Person } from '../state/person'
import { newToken } from '../state/secrets'
import { defineData, type ServerState } from '../state/serverState'
import { seedDevices } from './seedDevices'

const tenMinutes = 10 * 60_000

export type TrustedDevice = {
  /**
   * Made of the person and the device id, so two people can trust the same phone separately.
   */
  id: string
  person: number
  deviceId: string
  deviceName: string
  platform: string
  ipAddress: string
  /**
   * An ISO time in UTC, so comparing the texts compares the times.
   */
  lastSeenAt: string
  /**
   * The country in the person's profile when the device was first trusted.
   */
  lastCountryCode: string
}

type ApprovalStatus = 'PENDING' | 'APPROVED' | 'DENIED' | 'EXPIRED'

/** A sign-in on a new device that must be approved on a trusted one. */
export type PendingSignIn = {
  /** Sent to the app as `requestToken`. */
  id: string
  person: number
  /**
   * Leaves `PENDING` once and does not change after that.
   */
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

export const devicesOf = defineData((state) => {
  const devices = new Records<TrustedDevice>('device')
  const signIns = new Records<PendingSignIn>('sign-in')
  seedDevices(state, devices, signIns)
  /** Removed devices: `needsApproval` is true for them, even if `approve_new_devices` is off. */
  const removedIds = new Set<string>()
  return { devices, signIns, removedIds }
})

export const trustedDevicesOf = (state: ServerState, person: Person) =>
  devicesOf(state)
    .devices.where((device) => device.person === person.id)
    .sort((a, b) => b.lastSeenAt.localeCompare(a.lastSeenAt))

/**
 * Without a device id nothing is found, as every trusted device has one.
 */
export const findTrustedDevice = (
  state: ServerState,
  person: Person,
  deviceId: string | undefined,
) => trustedDevicesOf(state, person).find((device) => device.deviceId === deviceId)

/** The device that a request comes from. */
export type RequestDevice = {
  deviceId?: string
  deviceName: string
  platform: string
  ipAddress: string
}

/**
 * Must give the same text as `TrustedDevice.id`: `removeDevice` stores that id, and
 * `needsApproval` looks it up through this function.
 */
const trustedDeviceId = (person: number, deviceId: string | undefined) => `${person} ${deviceId}`

export function removeDevice(state: ServerState, device: TrustedDevice) {
  devicesOf(state).devices.remove(device)
  devicesOf(state).removedIds.add(device.id)
}

/** Whether a sign-in on this device must be approved on a trusted one. */
export function needsApproval(state: ServerState, person: Person, deviceId: string | undefined) {
  // Comes first, so a removed device has to be approved even if the person has no trusted device
  // left or has turned approvals off.
  if (devicesOf(state).removedIds.has(trustedDeviceId(person.id, deviceId))) return true
  if (!person.approve_new_devices || findTrustedDevice(state, person, deviceId)) return false
  // Without a trusted device nobody could approve the request, so the sign-in passes. This is how
  // the first device gets in.
  return trustedDevicesOf(state, person).length > 0
}

export function trustDevice(state: ServerState, person: Person, device: RequestDevice) {
  const { deviceId } = device
  // A device without an id could not be recognized next time, so it is not stored.
  if (!deviceId) return
  const { devices, removedIds } = devicesOf(state)
  // Lifts an earlier removal; otherwise the device would need approval at every sign-in.
  removedIds.delete(trustedDeviceId(person.id, deviceId))
  const lastSeenAt = new Date().toISOString()
  const existing = findTrustedDevice(state, person, deviceId)
  // A known device keeps its id and its `lastCountryCode`; its name, platform, address and time
  // are renewed.
  if (existing) Object.assign(existing, device, { lastSeenAt })
  else
    devices.add({
      ...device,
      id: trustedDeviceId(person.id, deviceId),
      person: person.id,
      deviceId,
      lastSeenAt,
      lastCountryCode: person.country,
    })
}

/** Returns this device's pending sign-in. If there is none, creates it and notifies the person. */
export function requestApproval(
  state: ServerState,
  person: Person,
  device: RequestDevice,
): PendingSignIn {
  const { signIns } = devicesOf(state)
  const existing = signIns.findFirst(
    (signIn) =>
      signIn.person === person.id &&
      signIn.status === 'PENDING' &&
      signIn.deviceId === device.deviceId,
  )
  // Two requests without a device id would match each other here, though they may come from
  // different devices. So each of them gets its own record.
  if (existing && device.deviceId) return existing
  const now = Date.now()
  const signIn = signIns.add({
    id: newToken(),
    person: person.id,
    status: 'PENDING',
    deviceId: device.deviceId,
    deviceName: device.deviceName,
    ipAddress: device.ipAddress,
    countryCode: person.country,
    riskLevel: 'low',
    riskReasons: ['This device has not been used to log in before.'],
    createdAt: new Date(now).toISOString(),
    expiresAt: new Date(now + tenMinutes).toISOString(),
  })
  // Runs after an approval or denial too, but `decideSignIn` then ignores it.
  state.runLater(tenMinutes, () => decideSignIn(state, signIn, 'EXPIRED'))
  const payload = serializeSignIn(state, signIn)
  state.services.emit([roomOf.person(person.id)], 'device_approval_requested', payload)
  notify(state, person, { type: 'DEVICE_APPROVAL_REQUEST' }, { requestToken: signIn.id })
  return signIn
}

export function decideSignIn(state: ServerState, signIn: PendingSignIn, status: ApprovalStatus) {
  // The first decision wins: a sign-in approved after three minutes is not turned into an expired
  // one by the timer after ten.
  if (signIn.status !== 'PENDING') return
  signIn.status = status
  // Goes to the room of this sign-in, where the waiting device listens without a session.
  state.services.emit([roomOf.signIn(signIn.id)], 'device_approval_status_changed', {
    requestToken: signIn.id,
    status,
  })
}

export function serializeSignIn(state: ServerState, signIn: PendingSignIn) {
  const { id, person, status: _status, ...rest } = signIn
  // The device seen last, or `undefined` if the person has none.
  const lastDevice = devicesOf(state)
    .devices.where((device) => device.person === person)
    .reduce<TrustedDevice | undefined>(
      (latest, device) => (latest && latest.lastSeenAt > device.lastSeenAt ? latest : device),
      undefined,
    )
  // The location is suspicious if the country of the sign-in differs from that of the last device.
  // With `BD` stored on the device and `SA` on the sign-in it is true; without any device to
  // compare with it is false.
  return {
    ...rest,
    requestToken: id,
    deviceId: signIn.deviceId ?? 'unknown',
    isSuspiciousLocation:
      lastDevice !== undefined && lastDevice.lastCountryCode !== signIn.countryCode,
    lastApprovedDeviceName: lastDevice?.deviceName,
    lastApprovedAt: lastDevice?.lastSeenAt,
    lastApprovedCountryCode: lastDevice?.lastCountryCode,
    lastApprovedIpAddress: lastDevice?.ipAddress,
  }
}
