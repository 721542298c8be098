import { StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem } from '@/Services/Posts/records'
import { countsWatchTime } from '../Card/postRules'
import type { Engagement } from '../Engagement/engagement'
import { postInsights } from './postInsights'
import { WideButton } from './WideButton'

interface OwnerButtonsProps {
  post: FeedItem
  now: Engagement
  /** How long this card's video has been watched. */
  watchedSeconds(): number
}

/** Lead the author from a post to its figures and to its promotion. */
export function OwnerButtons({ post, now, watchedSeconds }: OwnerButtonsProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const postId = String(post.id)

  const openAnalytics = () => {
    const { parsedVotes: _, ...insights } = postInsights(post, now, watchedSeconds())
    navigation.navigate('PostAnalyticsScreen', {
      postId,
      ...insights,
      isNewerWatchTimePost: countsWatchTime(post),
      canPromote: true,
    })
  }
  const promote = () =>
    navigation.navigate('PromoteStack', { screen: 'PromotePostScreen', params: { postId } })

  return (
    <View style={styles.row}>
      <WideButton
        label={t('postCard.analytics')}
        icon="bar-chart"
        colour={palette.dark ? palette.base_400 : '#111111'}
        textColour="#FFFFFF"
        onPress={openAnalytics}
      />
      <WideButton
        label={t('postCard.promote')}
        icon="rocket"
        colour={palette.primary}
        textColour={palette.on_primary}
        onPress={promote}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8, paddingTop: 4, paddingBottom: 12, paddingHorizontal: 16 },
})
