import { sanitizeApiErrorMessage } from '@/Core/Network'
import { quoted } from '@/Core/shortText'
import { timeAgo } from '@/Presentation/Translations/ages'
import { countryName } from '@/Presentation/Translations/countries'
import { dateTimeText } from '@/Presentation/Translations/dates'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { type Language, useTranslation } from '@/Presentation/Translations/translator'
import type { AuthorizedDevice, PendingDeviceApproval } from '@/Services/Auth/devices'

type OptionalText = string | null | undefined

const joinWithDots = (...facts: OptionalText[]) => facts.filter(Boolean).join(' • ')

const riskReasonLines = ({ riskReasons }: PendingDeviceApproval): string[] =>
  riskReasons.map((reason) => sanitizeApiErrorMessage(reason, '')).filter(Boolean)

const LOW_RISK = { text: '#117A37', background: '#EAF6EC' }
const RISK_COLOURS = {
  HIGH: { text: '#B42318', background: '#FDECEC' },
  MEDIUM: { text: '#B54708', background: '#FFF4E5' },
  LOW: LOW_RISK,
}

const isKnownLevel = (level = ''): level is keyof typeof RISK_COLOURS => level in RISK_COLOURS

export function riskColours({ riskLevel }: PendingDeviceApproval) {
  const level = riskLevel?.toUpperCase()
  return isKnownLevel(level) ? RISK_COLOURS[level] : LOW_RISK
}

export const isSuspicious = ({ riskLevel, isSuspiciousLocation }: PendingDeviceApproval) =>
  isSuspiciousLocation || ['HIGH', 'MEDIUM'].includes(riskLevel?.toUpperCase() ?? '')

/** Texts about devices and pending logins in one language. */
export function deviceTexts(t: TranslateFunction<'homeScreen'>, language: Language) {
  /** An unreadable time is returned as the server sent it. */
  const timeText = (time: OptionalText): string => {
    if (!time) return t('devices.unknownTime')
    const date = new Date(time)
    return Number.isNaN(date.getTime()) ? time : dateTimeText(date, language)
  }

  return {
    timeText,
    /** A time as "3d ago", or as a date if it is a week old or more. */
    agoText: (time: OptionalText): string =>
      timeAgo(time ?? undefined, t, language) || timeText(time),

    /** The text of the alert about a new login. */
    approvalDetails(approval: PendingDeviceApproval): string {
      const { lastApprovedAt } = approval
      const facts = {
        device: approval.deviceName && quoted(approval.deviceName),
        ip: approval.ipAddress,
        country: countryName(approval.countryCode, language),
        lastApproved: approval.lastApprovedDeviceName && quoted(approval.lastApprovedDeviceName),
        lastSeen: lastApprovedAt && timeText(lastApprovedAt),
      }
      const lines = (Object.keys(facts) as (keyof typeof facts)[]).flatMap((name) => {
        const value = facts[name]
        return value ? t(`devices.facts.${name}`, { value }) : []
      })
      return [...lines, ...riskReasonLines(approval)].join('\n') || t('devices.needsApproval')
    },

    addressText: (address: OptionalText, countryCode: OptionalText): string =>
      joinWithDots(
        countryName(countryCode, language),
        address ? t('devices.address', { address }) : t('devices.noAddress'),
      ),

    deviceLine: ({ deviceName, ipAddress, countryCode }: PendingDeviceApproval): string =>
      joinWithDots(
        deviceName ? quoted(deviceName) : t('devices.unknownDevice'),
        countryName(countryCode, language),
        ipAddress,
      ),

    platformText: ({ platform, isCurrent }: AuthorizedDevice): string =>
      joinWithDots(
        platform || t('devices.unknownPlatform'),
        isCurrent ? t('devices.currentDevice') : null,
      ),

    lastTrustedText(approval: PendingDeviceApproval): string | null {
      const { lastApprovedDeviceName, lastApprovedAt, lastApprovedCountryCode } = approval
      if (!lastApprovedDeviceName && !lastApprovedAt) return null
      const name = lastApprovedDeviceName || t('devices.approvedDevice')
      const time = lastApprovedAt && timeText(lastApprovedAt)
      return t('devices.lastTrusted', {
        facts: joinWithDots(name, countryName(lastApprovedCountryCode, language), time),
      })
    },

    reasonsText: (approval: PendingDeviceApproval): string => riskReasonLines(approval).join(' '),

    riskText({ riskLevel, isSuspiciousLocation }: PendingDeviceApproval): string {
      const level = riskLevel?.toUpperCase() || 'LOW'
      const name = isKnownLevel(level) ? t(`devices.levels.${level}`) : level
      return t(`devices.${isSuspiciousLocation ? 'suspicious' : 'risk'}`, { level: name })
    },
  }
}

export function useDeviceTexts() {
  const { t, language } = useTranslation()
  return { t, ...deviceTexts(t, language) }
}
