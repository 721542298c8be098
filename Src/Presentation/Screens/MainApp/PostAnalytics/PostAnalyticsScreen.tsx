import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Figure, Figures, ProgressBar, Tile, Tiles } from '@/Presentation/Components/Cards/Figures'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { reactionKind, reactionKinds } from '@/Presentation/Post/Engagement/reactionKinds'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits, formatStatistic } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ReactionCount, ReactionType } from '@/Services/Posts/reading/records'
import { percentOf, watchTimeText } from './figures'

const MAX_KINDS = 7

/** The statistics of a post, for its owner. The post's card passes them: nothing loads here. */
export function PostAnalyticsScreen() {
  const palette = useDravikTheme()
  const { bottom } = useSafeAreaInsets()
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const {
    postId,
    reach = 0,
    isReachEstimated = false,
    totalReactions = 0,
    parsedComments = 0,
    parsedShares = 0,
    totalWatchTimeSeconds = 0,
    avgWatchSeconds = 0,
    totalEngagement = 0,
    engagementRate = 0,
    reactionBreakdown = [],
    isNewerWatchTimePost = false,
    canPromote = true,
  } = useRouteParams<'PostAnalyticsScreen'>() ?? {}

  const formatNumber = (value: number) => formatDigits(value, language)
  const reachText = formatStatistic(Number(reach) || 0, language)
  const rate = formatDigits((Number(engagementRate) || 0).toFixed(1), language)
  const reactionName = (type: string) => {
    const kind = type.toUpperCase()
    return kind in reactionKinds ? t(`reactions.${kind as ReactionType}`) : type
  }
  const topReaction = reactionBreakdown[0] && reactionName(reactionBreakdown[0].type)
  const formatDuration = (seconds: number) => watchTimeText(seconds, language, t)

  const promote = () =>
    navigation.navigate('PromoteStack', { screen: 'PromotePostScreen', params: { postId } })

  return (
    <ScreenFrame name="PostAnalyticsScreen" background="cards" title={t('postAnalytics.title')}>
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}
      >
        <Card>
          <View>
            <View style={styles.between}>
              <SecondaryText>{t('postAnalytics.performance')}</SecondaryText>
              <Badge
                icon="sparkles"
                text={t('postAnalytics.actions', { count: formatNumber(totalEngagement) })}
              />
            </View>
            <CommonTypography variant="heading3" fontFamily="Bold">
              {t('postAnalytics.rate', { rate })}
            </CommonTypography>
          </View>
          <SecondaryText>
            {t(isReachEstimated ? 'postAnalytics.aboutEstimated' : 'postAnalytics.about')}
          </SecondaryText>
          <Figures>
            <Figure label={t('postAnalytics.reach')} value={reachText} />
            <Figure
              label={t('postAnalytics.topReaction')}
              value={topReaction ?? t('postAnalytics.noReactions')}
            />
            <Figure
              label={t('postAnalytics.avgWatch')}
              value={
                isNewerWatchTimePost
                  ? formatDuration(avgWatchSeconds)
                  : t('postAnalytics.notAvailable')
              }
            />
          </Figures>
        </Card>

        <Tiles>
          <Tile
            icon="eye"
            value={reachText}
            label={t(isReachEstimated ? 'postAnalytics.reachEstimated' : 'postAnalytics.reach')}
            hint={t(
              isReachEstimated ? 'postAnalytics.reachEstimatedHint' : 'postAnalytics.reachHint',
            )}
          />
          <Tile
            icon="heart"
            value={formatNumber(totalReactions)}
            label={t('postAnalytics.reactions')}
            hint={
              topReaction
                ? t('postAnalytics.leads', { reaction: topReaction })
                : t('postAnalytics.sentiment')
            }
          />
          <Tile
            icon="chatbubble"
            value={formatNumber(parsedComments)}
            label={t('postAnalytics.comments')}
            hint={t('postAnalytics.commentsHint')}
          />
          <Tile
            icon="arrow-redo"
            value={formatNumber(parsedShares)}
            label={t('postAnalytics.shares')}
            hint={t('postAnalytics.sharesHint')}
          />
          {isNewerWatchTimePost && (
            <>
              <Tile
                icon="time"
                value={formatDuration(totalWatchTimeSeconds)}
                label={t('postAnalytics.totalWatch')}
                hint={t('postAnalytics.totalWatchHint')}
              />
              <Tile
                icon="speedometer"
                value={formatDuration(avgWatchSeconds)}
                label={t('postAnalytics.avgWatchTile')}
                hint={t('postAnalytics.avgWatchHint')}
              />
            </>
          )}
        </Tiles>

        <Card>
          <View style={styles.between}>
            <View style={styles.grows}>
              <SecondaryText>{t('postAnalytics.total')}</SecondaryText>
              <CommonTypography variant="heading1" fontFamily="Bold">
                {formatNumber(totalEngagement)}
              </CommonTypography>
            </View>
            <Badge text={t('postAnalytics.shortRate', { rate })} />
          </View>
          <ProgressBar percent={Number(engagementRate)} />
          <SecondaryText>
            {t('postAnalytics.sum', {
              reactions: formatNumber(totalReactions),
              comments: formatNumber(parsedComments),
              shares: formatNumber(parsedShares),
            })}
          </SecondaryText>
          <SecondaryText>{t('postAnalytics.basedOn', { reach: reachText })}</SecondaryText>
        </Card>

        {reactionBreakdown.length > 0 && (
          <Card title={t('postAnalytics.breakdown')}>
            {reactionBreakdown.slice(0, MAX_KINDS).map((entry) => (
              <ReactionRow
                key={entry.type}
                entry={entry}
                name={reactionName(entry.type)}
                countText={formatNumber(entry.count)}
                total={totalReactions}
              />
            ))}
          </Card>
        )}

        {canPromote && (
          <CommonButton
            label={t('postAnalytics.promote')}
            leftIcon={<Icon name="rocket" size={20} color={palette.on_primary} />}
            onPress={promote}
          />
        )}
      </ScrollView>
    </ScreenFrame>
  )
}

interface ReactionRowProps {
  entry: ReactionCount
  name: string
  countText: string
  total: number
}

function ReactionRow({ entry, name, countText, total }: ReactionRowProps) {
  const { icon } = reactionKind(entry.type.toUpperCase())
  return (
    <View style={styles.kind}>
      <Picture source={icon} fit="contain" style={styles.emoji} />
      <CommonTypography variant="semiRegular" numberOfLines={1} textStyle={styles.kindName}>
        {name}
      </CommonTypography>
      <ProgressBar percent={percentOf(entry.count, total)} />
      <CommonTypography variant="semiRegular" fontFamily="Bold" textStyle={styles.kindCount}>
        {countText}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  page: { gap: 12, padding: 16 },
  between: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  grows: { flex: 1 },
  kind: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  emoji: { width: 22, height: 22 },
  kindName: { width: 84 },
  kindCount: { minWidth: 28, textAlign: 'right' },
})
