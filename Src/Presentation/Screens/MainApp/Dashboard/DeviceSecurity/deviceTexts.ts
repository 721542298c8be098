import { sanitizeApiErrorMessage } from '@/Core/Network'
import { quoted } from '@/Core/shortText'
import { timeAgo } from '@/Presentation/Translations/ages'
import { countryName } from '@/Presentation/Translations/countries'
import { momentText } from '@/Presentation/Translations/dates'
import type { Lookup } from '@/Presentation/Translations/keys'
import { type Language, useTranslation } from '@/Presentation/Translations/translator'
import type { AuthorizedDevice, PendingDeviceApproval } from '@/Services/Auth/devices'

type Fact = string | null | undefined

const dotted = (...facts: Fact[]) => facts.filter(Boolean).join(' • ')

const reasonsOf = ({ riskReasons }: PendingDeviceApproval): string[] =>
  riskReasons.map((reason) => sanitizeApiErrorMessage(reason, '')).filter(Boolean)

const LOW_RISK = { text: '#117A37', ground: '#EAF6EC' }
const RISK_COLOURS = {
  HIGH: { text: '#B42318', ground: '#FDECEC' },
  MEDIUM: { text: '#B54708', ground: '#FFF4E5' },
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
export function deviceTexts(t: Lookup<'homeScreen'>, language: Language) {
  /** An unreadable time is returned as the server sent it. */
  const timeText = (time: Fact): string => {
    if (!time) return t('devices.unknownTime')
    const date = new Date(time)
    return Number.isNaN(date.getTime()) ? time : momentText(date, language)
  }

  return {
    timeText,
    /** A time as "3d ago", or as a date if it is a week old or more. */
    agoText: (time: Fact): string => timeAgo(time ?? undefined, t, language) || timeText(time),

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
      return [...lines, ...reasonsOf(approval)].join('\n') || t('devices.needsApproval')
    },

    addressText: (address: Fact, countryCode: Fact): string =>
      dotted(
        countryName(countryCode, language),
        address ? t('devices.address', { address }) : t('devices.noAddress'),
      ),

    deviceLine: ({ deviceName, ipAddress, countryCode }: PendingDeviceApproval): string =>
      dotted(
        deviceName ? quoted(deviceName) : t('devices.unknownDevice'),
        countryName(countryCode, language),
        ipAddress,
      ),

    platformText: ({ platform, isCurrent }: AuthorizedDevice): string =>
      dotted(
        platform || t('devices.unknownPlatform'),
        isCurrent ? t('devices.currentDevice') : null,
      ),

    lastTrustedText(approval: PendingDeviceApproval): string | null {
      const { lastApprovedDeviceName, lastApprovedAt, lastApprovedCountryCode } = approval
      if (!lastApprovedDeviceName && !lastApprovedAt) return null
      const name = lastApprovedDeviceName || t('devices.approvedDevice')
      const time = lastApprovedAt && timeText(lastApprovedAt)
      return t('devices.lastTrusted', {
        facts: dotted(name, countryName(lastApprovedCountryCode, language), time),
      })
    },

    whyRisky: (approval: PendingDeviceApproval): string => reasonsOf(approval).join(' '),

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
