import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { isWatchTimeRecorded } from '@/Presentation/Post/Card/postRules'
import type { Engagement } from '@/Presentation/Post/Engagement/engagement'
import { useTranslation } from '@/Presentation/Translations/translator'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { postInsights } from './postInsights'

interface OwnerButtonsProps {
  post: FeedItem
  engagement: Engagement
  /** How long the viewer has watched the video on this card. */
  watchedSeconds(): number
}

/** The author's buttons to open the analytics of a post and to promote it. */
export function OwnerButtons({ post, engagement, watchedSeconds }: OwnerButtonsProps) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { rights } = useActor()
  // A page's posts are promoted from the page's wallet, which needs full access.
  const mayPromote = !pageIdOf(post.userDetails) || rights.full_access
  const postId = String(post.id)

  const openAnalytics = () => {
    const { parsedVotes: _, ...insights } = postInsights(post, engagement, watchedSeconds())
    navigation.navigate('PostAnalyticsScreen', {
      postId,
      ...insights,
      isNewerWatchTimePost: isWatchTimeRecorded(post),
      canPromote: mayPromote,
    })
  }
  const promote = () =>
    navigation.navigate('PromoteStack', { screen: 'PromotePostScreen', params: { postId } })

  return (
    <View style={styles.row}>
      <SmallButton
        isOutline
        icon="bar-chart-outline"
        label={t('postCard.analytics')}
        onPress={openAnalytics}
      />
      {mayPromote && (
        <SmallButton
          isOutline
          icon="rocket-outline"
          label={t('postCard.promote')}
          onPress={promote}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 8,
    paddingTop: 4,
    paddingBottom: 12,
    paddingHorizontal: 16,
  },
})
