import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { ProgressBar, Tile, Tiles } from '@/Presentation/Components/Cards/Figures'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { RetryLine } from '@/Presentation/Loading/LoadNotice'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useEarningsFormat } from '@/Presentation/Wallet/useEarningsFormat'
import { followersPercent } from './monetizationState'
import { PostCountNote } from './PostCountNote'
import type { LoadedDashboard } from './useCreatorDashboard'

/** An overview of the most important figures. */
export function HomeTab(dashboard: LoadedDashboard) {
  const { figures, dashboardData, period } = dashboard
  const { t } = useTranslation()
  const { formatCount, formatFullNumber } = useEarningsFormat()
  return (
    <>
      <ProfileCard
        username={dashboardData.value?.username}
        followers={formatCount(dashboardData.value?.followers)}
      />
      <NewPostCard />
      <Heading>{t('creator.insightsOf', { days: formatFullNumber(period) })}</Heading>
      <Tiles>
        <Tile icon="eye-outline" label={t('creator.views')} value={formatCount(figures.views)} />
        <Tile
          icon="film-outline"
          label={t('creator.videoViews')}
          value={formatCount(figures.videoViews)}
        />
      </Tiles>
      <Heading>{t('creator.tabs.engagement')}</Heading>
      <Tiles>
        <Tile
          icon="heart-outline"
          label={t('creator.reactions')}
          value={formatCount(figures.reactions)}
        />
        <Tile
          icon="chatbubble-outline"
          label={t('creator.comments')}
          value={formatCount(figures.comments)}
        />
        <Tile
          icon="share-social-outline"
          label={t('creator.shares')}
          value={formatCount(figures.shares)}
        />
        <Tile
          icon="document-text-outline"
          label={t('creator.posts')}
          value={formatCount(dashboardData.value?.totalPosts)}
        />
      </Tiles>
      <PostCountNote figures={figures} />
      {!dashboard.monetization.isMissing && <MonetizationCard {...dashboard} />}
    </>
  )
}

function Heading({ children }: { children: string }) {
  return (
    <CommonTypography role="heading" fontFamily="Bold" textStyle={styles.heading}>
      {children}
    </CommonTypography>
  )
}

function ProfileCard({ username, followers }: { username?: string; followers: string }) {
  const { t } = useTranslation()
  const { name, image } = useActor()
  return (
    <Card>
      <View style={styles.person}>
        <FeedAvatar image={image} name={name} size={56} />
        <View style={styles.texts}>
          <CommonTypography variant="subHeading3" fontFamily="Bold" numberOfLines={1}>
            {name || t('badge.yourProfile')}
          </CommonTypography>
          {username && (
            <CommonTypography variant="semiRegular" color="secondaryContent" numberOfLines={1}>
              {`@${username}`}
            </CommonTypography>
          )}
          <CommonTypography variant="semiRegular">
            <CommonTypography variant="semiRegular" fontFamily="Bold">
              {followers}
            </CommonTypography>
            {` ${t('creator.followersWord')}`}
          </CommonTypography>
        </View>
      </View>
    </Card>
  )
}

function NewPostCard() {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  return (
    <Card
      title={t('creator.nextSteps')}
      onPress={() => navigation.navigate('CreatePostStack', { screen: 'CreatePostScreen' })}
    >
      <View style={styles.person}>
        <Icon name="add-circle-outline" size={28} color={palette.primary} />
        <View style={styles.texts}>
          <CommonTypography fontFamily="Medium">{t('creator.newPost')}</CommonTypography>
          <SecondaryText>{t('creator.newPostText')}</SecondaryText>
        </View>
        <Icon name="chevron-forward" size={18} color={palette.secondaryContent} />
      </View>
    </Card>
  )
}

function MonetizationCard({ monetization, earnings, isPage, reload }: LoadedDashboard) {
  const { t } = useTranslation()
  const { formatMoney, formatFullNumber } = useEarningsFormat()
  const status = monetization.value
  const statusText = !status
    ? t('creator.statusUnknown')
    : status.isRestricted
      ? t('creator.restricted')
      : status.enabled
        ? t('creator.active')
        : status.eligible
          ? t('creator.eligible')
          : t('creator.followersNeeded', {
              followers: formatFullNumber(status.followers),
              minimum: formatFullNumber(status.minimumFollowers),
            })
  return (
    <Card title={t('creator.tabs.monetization')}>
      {!isPage && (
        <View>
          <SecondaryText>{t('creator.approximate')}</SecondaryText>
          <CommonTypography variant="heading3" fontFamily="Bold" color="primaryText">
            {formatMoney(earnings.value?.totalEarning)}
          </CommonTypography>
        </View>
      )}
      {earnings.problem && (
        <RetryLine text={t('creator.monetization.notLoaded')} onRetry={reload} />
      )}
      {(status || !monetization.isLoading) && (
        <>
          <SecondaryText>{statusText}</SecondaryText>
          <ProgressBar percent={followersPercent(status)} />
        </>
      )}
    </Card>
  )
}

const styles = StyleSheet.create({
  heading: { marginTop: 8 },
  person: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  texts: { flex: 1, gap: 2 },
})
