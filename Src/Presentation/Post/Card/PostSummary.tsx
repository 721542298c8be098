import { Pressable, StyleSheet, View } from 'react-native'
import type { ReactionMode } from '@/Core/Store/userSlice'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { type Engagement, parseCount } from '@/Presentation/Post/Engagement/engagement'
import { ReactionIcons } from '@/Presentation/Post/Engagement/ReactionIcons'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { compactCount, formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { isContestPost } from './postRules'

interface PostSummaryProps {
  post: FeedItem
  engagement: Engagement
  side: ReactionMode
  showViews: boolean
  /** Opens the list of who reacted. If absent, the number of reactions cannot be pressed. */
  onReactions?(): void
  onComments(): void
}

const MANY_VIEWS = 50

/** The numbers of reactions, comments or votes, and views. Hidden while there are only views. */
export function PostSummary({
  post,
  engagement,
  side,
  showViews,
  onReactions,
  onComments,
}: PostSummaryProps) {
  const palette = useDravikTheme()
  const { OrientationRS } = useResponsiveSize()
  const { t, language } = useTranslation()
  const isEntry = isContestPost(post)
  const comments = isEntry ? engagement.voteCount : parseCount(post.commentCount)
  if (engagement.likeCount <= 0 && comments <= 0) return null

  const reactionSummary =
    engagement.likeCount > 0 &&
    t('postCard.reactions', { count: formatDigits(engagement.likeCount, language) })
  const commentSummary =
    comments > 0 &&
    t(isEntry ? 'postCard.votes' : 'postCard.comments', { count: formatDigits(comments, language) })
  const viewSummary =
    post.postTemplateType === 'feels' &&
    (showViews || parseCount(post.viewCount) > MANY_VIEWS) &&
    t('postCard.views', { count: compactCount(engagement.viewCount, language) })
  const faint = { color: palette.secondaryContent }
  const Reactions = onReactions ? Pressable : View
  return (
    <View style={[styles.row, side === 'right' && styles.mirrored]}>
      {reactionSummary ? (
        <Reactions
          role={onReactions && 'button'}
          onPress={onReactions}
          style={[styles.item, styles.shrinks]}
        >
          <ReactionIcons reactions={engagement} size={OrientationRS(20)} />
          <CommonTypography variant="small" numberOfLines={1} textStyle={[styles.shrinks, faint]}>
            {reactionSummary}
          </CommonTypography>
        </Reactions>
      ) : (
        <View />
      )}
      <View style={[styles.group, side === 'right' && styles.mirrored]}>
        {commentSummary && (
          <Pressable role="button" onPress={onComments} style={styles.item}>
            <CommonTypography variant="small" textStyle={faint}>
              {commentSummary}
            </CommonTypography>
          </Pressable>
        )}
        {viewSummary && (
          <CommonTypography variant="small" textStyle={faint}>
            {viewSummary}
          </CommonTypography>
        )}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    // With a large font size the row needs a second line.
    flexWrap: 'wrap',
    columnGap: 16,
    paddingHorizontal: 16,
    marginBottom: -8,
  },
  mirrored: { flexDirection: 'row-reverse' },
  group: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  item: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 44 },
  shrinks: { flexShrink: 1 },
})
