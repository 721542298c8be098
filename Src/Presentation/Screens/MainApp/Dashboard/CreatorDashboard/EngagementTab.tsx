import { StyleSheet, View } from 'react-native'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { ProgressBar } from '@/Presentation/Components/Cards/Figures'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useEarningsFormat } from '@/Presentation/Wallet/useEarningsFormat'
import type { ProfileRecord } from '@/Services/Profiles/profile'
import { PostCountNote } from './PostCountNote'
import type { LoadedDashboard } from './useCreatorDashboard'

/**
 * How often people react to, comment on and share the posts that they see. A rate of 10 % fills the
 * bar.
 */
export function EngagementTab({ figures, isPage, followers }: LoadedDashboard) {
  const { t, language } = useTranslation()
  const { formatCount } = useEarningsFormat()
  const { reactions, comments, shares, views } = figures
  const interactionCount = reactions + comments + shares
  const engagementRate = views > 0 ? (interactionCount / views) * 100 : 0
  const percentOf = (value: number) => (interactionCount > 0 ? (value / interactionCount) * 100 : 0)
  return (
    <>
      <Card title={t('creator.engagement.rate')}>
        <CommonTypography variant="heading1" fontFamily="Bold" color="primaryText">
          {`${formatDigits(engagementRate.toFixed(2), language)}%`}
        </CommonTypography>
        <SecondaryText>{t('creator.engagement.about')}</SecondaryText>
        <ProgressBar percent={engagementRate * 10} />
        <PostCountNote figures={figures} />
      </Card>
      <Card title={t('creator.engagement.breakdown')}>
        <BreakdownRow
          icon="heart"
          label={t('creator.reactions')}
          value={formatCount(reactions)}
          percent={percentOf(reactions)}
        />
        <BreakdownRow
          icon="chatbubble"
          label={t('creator.comments')}
          value={formatCount(comments)}
          percent={percentOf(comments)}
        />
        <BreakdownRow
          icon="share-social"
          label={t('creator.shares')}
          value={formatCount(shares)}
          percent={percentOf(shares)}
        />
      </Card>
      {!isPage && <RecentFollowers people={followers.value ?? []} />}
    </>
  )
}

interface BreakdownRowProps {
  icon: IconName
  label: string
  value: string
  percent: number
}

function BreakdownRow({ icon, label, value, percent }: BreakdownRowProps) {
  const palette = useDravikTheme()
  return (
    <View style={styles.part}>
      <Icon name={icon} size={20} color={palette.primary} />
      <CommonTypography variant="semiRegular" textStyle={styles.label}>
        {label}
      </CommonTypography>
      <ProgressBar percent={percent} />
      <CommonTypography variant="semiRegular" fontFamily="Bold" textStyle={styles.value}>
        {value}
      </CommonTypography>
    </View>
  )
}

function RecentFollowers({ people }: { people: ProfileRecord[] }) {
  const { t } = useTranslation()
  if (people.length === 0) return null
  return (
    <Card title={t('creator.engagement.recentFollowers')}>
      <View style={styles.people}>
        {people.map(({ key, name, username, image }) => (
          <View key={key} style={styles.person}>
            <FeedAvatar image={image} name={name} size={48} />
            <CommonTypography variant="small" numberOfLines={1} textStyle={styles.centred}>
              {username ? `@${username}` : name || t('profile.user')}
            </CommonTypography>
          </View>
        ))}
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({
  part: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  label: { width: 84 },
  value: { minWidth: 36, textAlign: 'right' },
  people: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 14 },
  person: { alignItems: 'center', gap: 4, width: '25%', paddingHorizontal: 2 },
  centred: { textAlign: 'center' },
})
