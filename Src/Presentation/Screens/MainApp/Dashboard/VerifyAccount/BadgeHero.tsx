import { StyleSheet, View } from 'react-native'
import { Badge, type Tone, useToneColour } from '@/Presentation/Components/Cards/Badge'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { shortDayText } from '@/Presentation/Translations/dates'
import { useTranslation } from '@/Presentation/Translations/translator'
import { type BadgeState, mayAlreadyBePaid, needsNewIdPhotos } from '@/Services/Wallet/badge'
import type { BadgeSubject } from '@/Services/Wallet/badgeSubject'
import type { BadgeView } from './useBadge'

const STATE_STYLES: Record<BadgeState | 'paused', [IconName, Tone]> = {
  paused: ['pause-circle-outline', 'warning'],
  pageActive: ['checkmark-circle', 'good'],
  pageAwaiting: ['time-outline', 'warning'],
  pageUnclear: ['alert-circle-outline', 'warning'],
  pageNone: ['shield-outline', 'brand'],
  lifetime: ['shield-checkmark', 'brand'],
  active: ['checkmark-circle', 'brand'],
  awaiting: ['time-outline', 'warning'],
  papersAgain: ['document-text-outline', 'bad'],
  paying: ['hourglass-outline', 'quiet'],
  refused: ['document-text-outline', 'bad'],
  expired: ['calendar-outline', 'brand'],
  none: ['shield-checkmark-outline', 'brand'],
}

/** The date of a page's pending payment as text; empty if there is none. */
export function usePaidOn({ paidAt }: BadgeSubject): string {
  const { language } = useTranslation()
  return paidAt === undefined ? '' : shortDayText(new Date(paidAt), language)
}

/** The badge's expiry date as text; `undefined` if it has none. */
export function useExpiryDate({ expiresAt = '' }: Partial<BadgeSubject> = {}): string | undefined {
  const { language } = useTranslation()
  const date = new Date(expiresAt)
  return Number.isNaN(date.getTime()) ? undefined : shortDayText(date, language)
}

interface BadgeHeroProps extends BadgeView {
  subject: BadgeSubject
  state: BadgeState
}

/** A summary of the badge: its state, plan and expiry date. */
export function BadgeHero({ subject, state, offer, plan }: BadgeHeroProps) {
  const { t } = useTranslation()
  const expiryDate = useExpiryDate(subject)
  const paidOn = usePaidOn(subject)
  const isPaused = offer?.buyEnabled === false
  const shownState = isPaused ? 'paused' : state
  const [icon, tone] = STATE_STYLES[shownState]
  const colour = useToneColour(tone)
  const name = useDisplayName(subject)
  const { isPage, isVerified, status, notes } = subject

  const text = isPaused
    ? t('badge.states.paused.text', { message: offer.message })
    : state === 'active' && expiryDate
      ? t('badge.states.active.until', { date: expiryDate })
      : mayAlreadyBePaid(state)
        ? t(`badge.states.${state}.text`, { date: paidOn })
        : (needsNewIdPhotos(state) && notes) || t(`badge.states.${state}.text`)
  const planText =
    isPage && isVerified ? t('badge.chips.active') : t(`badge.plans.${subject.plan ?? plan}`)
  const expiryText = isPage
    ? !mayAlreadyBePaid(state) && t(isVerified ? 'badge.chips.pageActive' : 'badge.chips.pageReady')
    : expiryDate
      ? t('badge.chips.expires', { date: expiryDate })
      : t('badge.chips.noExpiry')
  return (
    <Card>
      <View style={styles.head}>
        <View style={styles.texts}>
          <CommonTypography variant="small" color="secondaryContent">
            {name}
          </CommonTypography>
          <CommonTypography role="heading" variant="subHeading3" fontFamily="Bold">
            {t(`badge.states.${shownState}.title`)}
          </CommonTypography>
        </View>
        <View style={[styles.mark, { backgroundColor: `${colour}1F` }]}>
          <Icon name={icon} size={28} color={colour} />
        </View>
      </View>
      <SecondaryText>{text}</SecondaryText>
      <View style={styles.chips}>
        <Badge
          tone={shownState === 'none' ? 'quiet' : tone}
          text={t('badge.chips.status', { status: useStatusText(status) })}
        />
        <Badge tone="quiet" text={t('badge.chips.plan', { plan: planText })} />
        {expiryText && <Badge tone="quiet" text={expiryText} />}
      </View>
    </Card>
  )
}

const STATUSES = ['NONE', 'PENDING', 'VERIFIED', 'REJECTED', 'RESUBMIT'] as const

function useStatusText(status: string): string {
  const { t } = useTranslation()
  const knownStatus = STATUSES.find((name) => name === status)
  return knownStatus ? t(`badge.statuses.${knownStatus}`) : status
}

function useDisplayName({ name, username, isPage }: BadgeSubject): string {
  const { t } = useTranslation()
  return name ?? username ?? t(isPage ? 'badge.yourPage' : 'badge.yourProfile')
}

/** Previews the name with the verified badge. */
export function BadgePreview({ subject }: { subject: BadgeSubject }) {
  const { t } = useTranslation()
  const name = useDisplayName(subject)
  const handle = subject.username?.replace(/^@+/, '')
  return (
    <Card>
      <View style={styles.person}>
        <FeedAvatar image={subject.image} name={name} size={52} />
        <View style={styles.texts}>
          <View style={styles.name}>
            <CommonTypography fontFamily="Bold" numberOfLines={1} textStyle={styles.shrinks}>
              {name}
            </CommonTypography>
            <VerifiedBadge />
          </View>
          <CommonTypography variant="semiRegular" color="secondaryContent" numberOfLines={1}>
            {handle ? `@${handle}` : t(subject.isPage ? 'badge.yourPage' : 'badge.yourProfile')}
          </CommonTypography>
        </View>
      </View>
      <SecondaryText>{t('badge.preview')}</SecondaryText>
    </Card>
  )
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  mark: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 52,
    height: 52,
    borderRadius: 26,
  },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  person: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flexDirection: 'row', alignItems: 'center' },
  shrinks: { flexShrink: 1 },
})
