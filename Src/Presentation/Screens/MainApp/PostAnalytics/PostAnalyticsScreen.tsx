import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Bar, Figure, Figures, Tile, Tiles } from '@/Presentation/Components/Cards/Figures'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { reactionKind, reactionKinds } from '@/Presentation/Post/Engagement/reactionKinds'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { inDigits, shortFigure } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ReactionCount, ReactionType } from '@/Services/Posts/reading/records'
import { share, watchText } from './figures'

const MOST_KINDS = 7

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

  const number = (value: number) => inDigits(value, language)
  const reached = shortFigure(Number(reach) || 0, language)
  const rate = inDigits((Number(engagementRate) || 0).toFixed(1), language)
  const nameOf = (type: string) => {
    const kind = type.toUpperCase()
    return kind in reactionKinds ? t(`reactions.${kind as ReactionType}`) : type
  }
  const top = reactionBreakdown[0] && nameOf(reactionBreakdown[0].type)
  const watched = (seconds: number) => watchText(seconds, language, t)

  const promote = () =>
    navigation.navigate('PromoteStack', { screen: 'PromotePostScreen', params: { postId } })

  return (
    <ScreenFrame name="PostAnalyticsScreen" ground="cards" title={t('postAnalytics.title')}>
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
                text={t('postAnalytics.actions', { count: number(totalEngagement) })}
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
            <Figure label={t('postAnalytics.reach')} value={reached} />
            <Figure
              label={t('postAnalytics.topReaction')}
              value={top ?? t('postAnalytics.noReactions')}
            />
            <Figure
              label={t('postAnalytics.avgWatch')}
              value={
                isNewerWatchTimePost ? watched(avgWatchSeconds) : t('postAnalytics.notAvailable')
              }
            />
          </Figures>
        </Card>

        <Tiles>
          <Tile
            icon="eye"
            value={reached}
            label={t(isReachEstimated ? 'postAnalytics.reachEstimated' : 'postAnalytics.reach')}
            hint={t(
              isReachEstimated ? 'postAnalytics.reachEstimatedHint' : 'postAnalytics.reachHint',
            )}
          />
          <Tile
            icon="heart"
            value={number(totalReactions)}
            label={t('postAnalytics.reactions')}
            hint={top ? t('postAnalytics.leads', { reaction: top }) : t('postAnalytics.sentiment')}
          />
          <Tile
            icon="chatbubble"
            value={number(parsedComments)}
            label={t('postAnalytics.comments')}
            hint={t('postAnalytics.commentsHint')}
          />
          <Tile
            icon="arrow-redo"
            value={number(parsedShares)}
            label={t('postAnalytics.shares')}
            hint={t('postAnalytics.sharesHint')}
          />
          {isNewerWatchTimePost && (
            <>
              <Tile
                icon="time"
                value={watched(totalWatchTimeSeconds)}
                label={t('postAnalytics.totalWatch')}
                hint={t('postAnalytics.totalWatchHint')}
              />
              <Tile
                icon="speedometer"
                value={watched(avgWatchSeconds)}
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
                {number(totalEngagement)}
              </CommonTypography>
            </View>
            <Badge text={t('postAnalytics.shortRate', { rate })} />
          </View>
          <Bar percent={Number(engagementRate)} />
          <SecondaryText>
            {t('postAnalytics.sum', {
              reactions: number(totalReactions),
              comments: number(parsedComments),
              shares: number(parsedShares),
            })}
          </SecondaryText>
          <SecondaryText>{t('postAnalytics.basedOn', { reach: reached })}</SecondaryText>
        </Card>

        {reactionBreakdown.length > 0 && (
          <Card title={t('postAnalytics.breakdown')}>
            {reactionBreakdown.slice(0, MOST_KINDS).map((entry) => (
              <Kind
                key={entry.type}
                entry={entry}
                name={nameOf(entry.type)}
                count={number(entry.count)}
                all={totalReactions}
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

interface KindProps {
  entry: ReactionCount
  name: string
  count: string
  all: number
}

function Kind({ entry, name, count, all }: KindProps) {
  const { still } = reactionKind(entry.type.toUpperCase())
  return (
    <View style={styles.kind}>
      <Picture source={still} fit="contain" style={styles.emoji} />
      <CommonTypography variant="semiRegular" numberOfLines={1} textStyle={styles.kindName}>
        {name}
      </CommonTypography>
      <Bar percent={share(entry.count, all)} />
      <CommonTypography variant="semiRegular" fontFamily="Bold" textStyle={styles.kindCount}>
        {count}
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
