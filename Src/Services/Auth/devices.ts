import { API_ENDPOINTS, getDeviceIdentityHeaders, isRefusal } from '@/Core/Network'
import { cleaned, listIn, recordIn, text, textOf } from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { LoginApprovalStatus } from '@/Core/types'
import { dedupeInFlight } from '@/Services/dedupeInFlight'
import { server, serverReply } from '@/Services/server'
import { isoTime } from '@/Services/timestamps'

interface DeviceApprovalStatusResult {
  status?: LoginApprovalStatus
  message?: string
}

/** A sign-in on a new device that this account's owner has to approve or deny. */
export interface PendingDeviceApproval {
  requestToken: string
  deviceId?: string
  deviceName?: string
  ipAddress?: string
  countryCode: string | null
  riskLevel?: string
  isSuspiciousLocation: boolean
  riskReasons: string[]
  lastApprovedDeviceName: string | null
  lastApprovedAt: string | null
  lastApprovedCountryCode: string | null
  lastApprovedIpAddress: string | null
  createdAt?: string
  expiresAt?: string
}

/** A device that may sign in to the account without approval. */
export interface AuthorizedDevice {
  deviceId: string
  deviceName?: string
  platform: string | null
  ipAddress: string | null
  lastSeenAt: string | null
  lastCountryCode: string | null
  isCurrent?: boolean
}

const { auth } = API_ENDPOINTS

const orNull = (value: unknown) => text(value) ?? null

/** Parses a pending sign-in, from the server's list or from a live event. */
export const readPendingApproval = (raw: AnyRecord): PendingDeviceApproval => ({
  requestToken: textOf(raw.requestToken),
  deviceId: text(raw.deviceId),
  deviceName: text(raw.deviceName),
  ipAddress: text(raw.ipAddress),
  countryCode: orNull(raw.countryCode),
  riskLevel: text(raw.riskLevel),
  isSuspiciousLocation: Boolean(raw.isSuspiciousLocation),
  riskReasons: Array.isArray(raw.riskReasons)
    ? raw.riskReasons.filter((reason) => typeof reason === 'string' && reason.trim())
    : [],
  lastApprovedDeviceName: orNull(raw.lastApprovedDeviceName),
  lastApprovedAt: isoTime(raw.lastApprovedAt) ?? null,
  lastApprovedCountryCode: orNull(raw.lastApprovedCountryCode),
  lastApprovedIpAddress: orNull(raw.lastApprovedIpAddress),
  createdAt: isoTime(raw.createdAt),
  expiresAt: isoTime(raw.expiresAt),
})

const readDevice = (raw: AnyRecord): AuthorizedDevice => ({
  deviceId: textOf(raw.deviceId),
  deviceName: text(raw.deviceName),
  platform: orNull(raw.platform ?? raw.deviceName),
  ipAddress: orNull(raw.ipAddress ?? raw.lastIp),
  lastSeenAt: isoTime(raw.lastSeenAt ?? raw.lastActive) ?? null,
  lastCountryCode: orNull(raw.lastCountryCode),
  isCurrent: Boolean(raw.isCurrent),
})

/** For the device that waits for approval: it has no session yet, so it asks as a guest. */
export async function fetchDeviceApprovalStatus(
  requestToken: string,
): Promise<DeviceApprovalStatusResult> {
  const asGuest = { token: null }
  const answer = await server.get(auth.deviceApprovalStatus(requestToken), {}, asGuest)
  return cleaned(recordIn(answer), [[text, 'status message']])
}

/** This phone's id. A pending sign-in of this phone has to be approved on another device. */
export const ownDeviceId = async (): Promise<string> =>
  (await getDeviceIdentityHeaders())['x-device-id']

export async function fetchPendingDeviceApprovals(): Promise<PendingDeviceApproval[]> {
  const response = await server.get(auth.pendingDeviceApprovals)
  const waiting = listIn(response, 'pendingApprovals', 'requests')
    .filter(isRecord)
    .map(readPendingApproval)
  const ownDevice = await ownDeviceId()
  // A sign-in without its token cannot be approved or denied.
  return waiting.filter(({ requestToken, deviceId }) => requestToken && deviceId !== ownDevice)
}

const decide = (path: string) => async (requestToken: string) => {
  try {
    await server.post(path, { requestToken })
  } catch (failure) {
    if (isRefusal(failure)) throw failure
    // If only the response was lost, the sign-in is no longer pending: that counts as success.
    const waiting = await fetchPendingDeviceApprovals()
    if (waiting.some((login) => login.requestToken === requestToken)) throw failure
  }
}

export const approveDeviceApproval = decide(auth.approveDeviceApproval)
export const denyDeviceApproval = decide(auth.denyDeviceApproval)

export async function fetchAuthorizedDevices(): Promise<AuthorizedDevice[]> {
  return listIn(await server.get(auth.devices), 'devices')
    .filter(isRecord)
    .map(readDevice)
}

export async function revokeAuthorizedDevice(deviceId: string): Promise<void> {
  await server.delete(auth.revokeDevice(deviceId), undefined, { repeatable: true })
}

/**
 * Identical calls in flight resolve to the same object. The form compares it with the previous one,
 * so that success is reported only once.
 */
export const changePassword = dedupeInFlight(
  async (body: { currentPassword: string; newPassword: string }): Promise<object> =>
    serverReply.post(auth.changePassword, body),
)
