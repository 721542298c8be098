import { StyleSheet, View } from 'react-native'
import { Card } from '@/Presentation/Components/Cards/Card'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useEarningsFormat } from '@/Presentation/Wallet/useEarningsFormat'
import { PostCountNote } from './PostCountNote'
import type { LoadedDashboard } from './useCreatorDashboard'

/** Lists the figures of the chosen period, then those of the whole profile. */
export function InsightsTab({ figures, dashboardData, period }: LoadedDashboard) {
  const { t } = useTranslation()
  const { formatCount, formatFullNumber } = useEarningsFormat()
  const { followers, following, totalPosts } = dashboardData.value ?? {}
  return (
    <>
      <Card title={t('creator.lastDays', { days: formatFullNumber(period) })}>
        <Row
          icon="eye-outline"
          label={t('creator.totalViews')}
          value={formatCount(figures.views)}
        />
        <Row
          icon="film-outline"
          label={t('creator.totalVideoViews')}
          value={formatCount(figures.videoViews)}
        />
        <Row
          icon="heart-outline"
          label={t('creator.reactions')}
          value={formatCount(figures.reactions)}
        />
        <Row
          icon="chatbubble-outline"
          label={t('creator.comments')}
          value={formatCount(figures.comments)}
        />
        <Row
          icon="share-social-outline"
          label={t('creator.shares')}
          value={formatCount(figures.shares)}
        />
        <PostCountNote figures={figures} />
      </Card>
      <Card>
        <Row icon="people-outline" label={t('creator.followers')} value={formatCount(followers)} />
        {following !== undefined && (
          <Row
            icon="person-add-outline"
            label={t('creator.following')}
            value={formatCount(following)}
          />
        )}
        <Row
          icon="document-text-outline"
          label={t('creator.posts')}
          value={formatCount(totalPosts)}
        />
      </Card>
    </>
  )
}

function Row({ icon, label, value }: { icon: IconName; label: string; value: string }) {
  const palette = useDravikTheme()
  return (
    <View style={styles.row}>
      <View style={[styles.mark, { backgroundColor: `${palette.primary}1A` }]}>
        <Icon name={icon} size={20} color={palette.primary} />
      </View>
      <CommonTypography textStyle={styles.label}>{label}</CommonTypography>
      <CommonTypography fontFamily="Bold">{value}</CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  mark: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 38,
    height: 38,
    borderRadius: 19,
  },
  label: { flex: 1 },
})
