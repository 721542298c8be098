import { Pressable, StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { List } from '@/Platform/lists/List'
import { Card } from '@/Presentation/Components/Cards/Card'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { PostFigures, PostPicture } from '@/Presentation/Creator/PostPicture'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useTextScale } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useEarningsFormat } from '@/Presentation/Wallet/useEarningsFormat'
import type { CreatorPostSummary } from '@/Services/Creator/creatorPosts'
import { PostEarningsProblem } from './PostEarningsProblem'
import type { LoadedDashboard } from './useCreatorDashboard'

/** The latest posts; for a person also what each has earned. */
export function ContentTab({ dashboardData, postEarnings, isPage, reload }: LoadedDashboard) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { formatFullNumber } = useEarningsFormat()
  const posts = dashboardData.value?.posts ?? []
  const { items = [], total = Number.POSITIVE_INFINITY } = postEarnings.value ?? {}
  const earningsByPost = new Map(
    items.map(({ postId, totalEarning }) => [String(postId), totalEarning]),
  )
  // A post missing from `items` has earned nothing, or an unknown amount if `items` is incomplete.
  const unlistedEarnings = total <= items.length ? 0 : undefined
  const showEarnings = () => navigation.navigate('ContentEarningsScreen')
  return (
    <List
      data={posts}
      keyOf={({ id }) => String(id)}
      refreshing={dashboardData.isRefreshing}
      onRefresh={reload}
      bottomSpace={24}
      header={
        <View style={styles.head}>
          <CommonTypography role="heading" fontFamily="Bold">
            {t('creator.content.title', { number: formatFullNumber(posts.length) })}
          </CommonTypography>
          {!isPage && (
            <Card onPress={showEarnings}>
              <View style={styles.line}>
                <Icon name="cash-outline" size={22} color={palette.primary} />
                <CommonTypography fontFamily="Bold" color="primaryText" textStyle={styles.grows}>
                  {t('creator.content.details')}
                </CommonTypography>
                <Icon name="chevron-forward" size={18} color={palette.secondaryContent} />
              </View>
            </Card>
          )}
          <PostEarningsProblem postEarnings={postEarnings} />
        </View>
      }
      empty={<LoadNotice icon="document-text-outline" title={t('creator.content.none')} />}
      renderItem={(post) => (
        <PostRow
          post={post}
          earnings={earningsByPost.get(String(post.publicPostId ?? post.id)) ?? unlistedEarnings}
          onEarningsPress={isPage ? undefined : showEarnings}
        />
      )}
    />
  )
}

/** The height of the line with the earnings, below the other figures. */
const EARNINGS_HEIGHT = 22

interface PostRowProps {
  post: CreatorPostSummary
  earnings?: number
  onEarningsPress?(): void
}

function PostRow({ post, earnings, onEarningsPress }: PostRowProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { formatMoney } = useEarningsFormat()
  const textScale = useTextScale()
  const { id, caption, kind, thumbnail, views, reactions, comments } = post
  return (
    <View style={[styles.row, { backgroundColor: surfaceColour(palette) }]}>
      <Pressable
        role="button"
        onPress={() => navigation.navigate('PostDetailsScreen', { postId: id })}
        style={({ pressed }) => [styles.post, pressed && styles.pressed]}
      >
        <PostPicture kind={kind} picture={thumbnail} size={80} />
        <View
          style={[styles.texts, onEarningsPress && { paddingBottom: EARNINGS_HEIGHT * textScale }]}
        >
          <CommonTypography variant="semiRegular" fontFamily="Medium" numberOfLines={2}>
            {caption ?? t('creator.content.noCaption')}
          </CommonTypography>
          <PostFigures views={views} likes={reactions} comments={comments} />
        </View>
      </Pressable>
      {onEarningsPress && (
        <Pressable
          role="button"
          hitSlop={8}
          onPress={onEarningsPress}
          style={({ pressed }) => [styles.earned, pressed && styles.pressed]}
        >
          <CommonTypography
            variant="semiRegular"
            fontFamily="Bold"
            color={earnings ? 'primaryText' : 'secondaryContent'}
          >
            {formatMoney(earnings)}
          </CommonTypography>
          <Icon name="chevron-forward" size={14} color={palette.secondaryContent} />
        </Pressable>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  head: { gap: 12, padding: 16 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  grows: { flex: 1 },
  row: { marginHorizontal: 16, marginBottom: 10, borderRadius: 14 },
  post: { flexDirection: 'row', gap: 12, padding: 10 },
  texts: { flex: 1, gap: 6 },
  earned: {
    position: 'absolute',
    right: 10,
    bottom: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
  },
  pressed: { opacity: 0.7 },
})
