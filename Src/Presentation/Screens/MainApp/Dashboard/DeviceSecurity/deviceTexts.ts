import type { AuthorizedDevice, PendingDeviceApproval } from '@/Services/Auth/devices'

type Time = string | null | undefined

/** In the phone's own conventions; what is no time is shown as it came. */
export function timeText(time: Time): string {
  if (!time) return 'Unknown'
  const date = new Date(time)
  if (Number.isNaN(date.getTime())) return time
  return date.toLocaleString(undefined, { dateStyle: 'medium', timeStyle: 'short' })
}

const dotted = (...parts: Time[]) => parts.filter(Boolean).join(' • ')

/** What the alert about a new login says. */
export function approvalDetails(approval: PendingDeviceApproval): string {
  const { lastApprovedAt } = approval
  const rows = [
    ['Device', approval.deviceName],
    ['IP', approval.ipAddress],
    ['Country', approval.countryCode],
    ['Last approved', approval.lastApprovedDeviceName],
    ['Last seen', lastApprovedAt && timeText(lastApprovedAt)],
  ]
  const lines = rows.filter(([, value]) => value).map((row) => row.join(': '))
  return [...lines, ...approval.riskReasons].join('\n') || 'A new device needs your approval.'
}

export const addressText = (ipAddress: Time, countryCode: Time): string =>
  dotted(ipAddress ? `IP ${ipAddress}` : 'IP unavailable', countryCode)

export const deviceLine = ({ deviceName, ipAddress, countryCode }: PendingDeviceApproval) =>
  dotted(deviceName || 'Unknown device', ipAddress, countryCode)

export const platformText = ({ platform, isCurrent }: AuthorizedDevice): string =>
  dotted(platform || 'Unknown platform', isCurrent ? 'Current device' : null)

export function lastTrustedText(approval: PendingDeviceApproval): string | null {
  const { lastApprovedDeviceName, lastApprovedAt, lastApprovedCountryCode } = approval
  if (!lastApprovedDeviceName && !lastApprovedAt) return null
  const name = lastApprovedDeviceName || 'Approved device'
  const time = lastApprovedAt && timeText(lastApprovedAt)
  return `Last trusted login: ${dotted(name, lastApprovedCountryCode, time)}`
}

const RISK_COLOURS: Record<string, { text: string; ground: string }> = {
  HIGH: { text: '#B42318', ground: '#FDECEC' },
  MEDIUM: { text: '#B54708', ground: '#FFF4E5' },
}
const LOW_RISK = { text: '#117A37', ground: '#EAF6EC' }

export function riskMark({ riskLevel, isSuspiciousLocation }: PendingDeviceApproval) {
  const level = riskLevel?.toUpperCase() || 'LOW'
  const label = `${isSuspiciousLocation ? 'Suspicious' : 'Risk'}: ${level}`
  return { label, ...(RISK_COLOURS[level] ?? LOW_RISK) }
}
