import { StyleSheet, View } from 'react-native'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Bar } from '@/Presentation/Components/Cards/Figures'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useEarningsFormat } from '@/Presentation/Wallet/useEarningsFormat'
import type { ProfileRecord } from '@/Services/Profiles/profile'
import { CountedFrom } from './CountedFrom'
import type { LoadedDashboard } from './useCreatorDashboard'

/** How often people react to, comment on and share the posts that they see. */
export function EngagementTab({ figures, isPage, followers }: LoadedDashboard) {
  const { t, language } = useTranslation()
  const { count } = useEarningsFormat()
  const { reactions, comments, shares, views } = figures
  const all = reactions + comments + shares
  const rate = views > 0 ? (all / views) * 100 : 0
  const share = (part: number) => (all > 0 ? (part / all) * 100 : 0)
  return (
    <>
      <Card title={t('creator.engagement.rate')}>
        <CommonTypography variant="heading1" fontFamily="Bold" color="primaryText">
          {`${inDigits(rate.toFixed(2), language)}%`}
        </CommonTypography>
        <SecondaryText>{t('creator.engagement.about')}</SecondaryText>
        <Bar percent={rate * 10} />
        <CountedFrom figures={figures} />
      </Card>
      <Card title={t('creator.engagement.breakdown')}>
        <Part
          icon="heart"
          label={t('creator.reactions')}
          value={count(reactions)}
          percent={share(reactions)}
        />
        <Part
          icon="chatbubble"
          label={t('creator.comments')}
          value={count(comments)}
          percent={share(comments)}
        />
        <Part
          icon="share-social"
          label={t('creator.shares')}
          value={count(shares)}
          percent={share(shares)}
        />
      </Card>
      {!isPage && <RecentFollowers people={followers.value ?? []} />}
    </>
  )
}

interface PartProps {
  icon: IconName
  label: string
  value: string
  percent: number
}

function Part({ icon, label, value, percent }: PartProps) {
  const palette = useDravikTheme()
  return (
    <View style={styles.part}>
      <Icon name={icon} size={20} color={palette.primary} />
      <CommonTypography variant="semiRegular" textStyle={styles.label}>
        {label}
      </CommonTypography>
      <Bar percent={percent} />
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
