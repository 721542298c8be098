import { API_ENDPOINTS, getDeviceIdentityHeaders, isFinalRefusal } from '@/Core/Network'
import { listOrEmpty, parseFields, parseText, recordOrEmpty, textOrEmpty } from '@/Core/parsers'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { LoginApprovalStatus } from '@/Core/types'
import { dedupeInFlight } from '@/Services/dedupeInFlight'
import { rawServer, server } from '@/Services/server'
import { parseTime } from '@/Services/timestamps'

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

const textOrNull = (value: unknown) => parseText(value) ?? null

/** Parses a pending sign-in, from the server's list or from a live event. */
export const parsePendingApproval = (raw: AnyRecord): PendingDeviceApproval => ({
  requestToken: textOrEmpty(raw.requestToken),
  deviceId: parseText(raw.deviceId),
  deviceName: parseText(raw.deviceName),
  ipAddress: parseText(raw.ipAddress),
  countryCode: textOrNull(raw.countryCode),
  riskLevel: parseText(raw.riskLevel),
  isSuspiciousLocation: Boolean(raw.isSuspiciousLocation),
  riskReasons: Array.isArray(raw.riskReasons)
    ? raw.riskReasons.filter((reason) => typeof reason === 'string' && reason.trim())
    : [],
  lastApprovedDeviceName: textOrNull(raw.lastApprovedDeviceName),
  lastApprovedAt: parseTime(raw.lastApprovedAt) ?? null,
  lastApprovedCountryCode: textOrNull(raw.lastApprovedCountryCode),
  lastApprovedIpAddress: textOrNull(raw.lastApprovedIpAddress),
  createdAt: parseTime(raw.createdAt),
  expiresAt: parseTime(raw.expiresAt),
})

const parseDevice = (raw: AnyRecord): AuthorizedDevice => ({
  deviceId: textOrEmpty(raw.deviceId),
  deviceName: parseText(raw.deviceName),
  platform: textOrNull(raw.platform ?? raw.deviceName),
  ipAddress: textOrNull(raw.ipAddress ?? raw.lastIp),
  lastSeenAt: parseTime(raw.lastSeenAt ?? raw.lastActive) ?? null,
  lastCountryCode: textOrNull(raw.lastCountryCode),
  isCurrent: Boolean(raw.isCurrent),
})

/** For the device that waits for approval: it has no session yet, so it asks as a guest. */
export async function fetchDeviceApprovalStatus(
  requestToken: string,
): Promise<DeviceApprovalStatusResult> {
  const asGuest = { token: null }
  const response = await server.get(auth.deviceApprovalStatus(requestToken), {}, asGuest)
  return parseFields(recordOrEmpty(response), [[parseText, 'status message']])
}

/** This phone's id. A pending sign-in of this phone has to be approved on another device. */
export const ownDeviceId = async (): Promise<string> =>
  (await getDeviceIdentityHeaders())['x-device-id']

export async function fetchPendingDeviceApprovals(): Promise<PendingDeviceApproval[]> {
  const response = await server.get(auth.pendingDeviceApprovals)
  const pending = listOrEmpty(response, 'pendingApprovals', 'requests')
    .filter(isRecord)
    .map(parsePendingApproval)
  const ownDevice = await ownDeviceId()
  // A sign-in without its token cannot be approved or denied.
  return pending.filter(({ requestToken, deviceId }) => requestToken && deviceId !== ownDevice)
}

const createDecisionCall = (path: string) => async (requestToken: string) => {
  try {
    await server.post(path, { requestToken })
  } catch (error) {
    if (isFinalRefusal(error)) throw error
    // If only the response was lost, the sign-in is no longer pending: that counts as success.
    const pending = await fetchPendingDeviceApprovals()
    if (pending.some((login) => login.requestToken === requestToken)) throw error
  }
}

export const approveDeviceApproval = createDecisionCall(auth.approveDeviceApproval)
export const denyDeviceApproval = createDecisionCall(auth.denyDeviceApproval)

export async function fetchAuthorizedDevices(): Promise<AuthorizedDevice[]> {
  return listOrEmpty(await server.get(auth.devices), 'devices')
    .filter(isRecord)
    .map(parseDevice)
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
    rawServer.post(auth.changePassword, body),
)
