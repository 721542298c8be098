import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { getCallToAction } from '@/Presentation/Post/Card/postRules'
import type { PostEngagement } from '@/Presentation/Post/Engagement/usePostEngagement'
import { useAsYourselfText } from '@/Presentation/Relations/useAsYourselfText'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translateServerName } from '@/Presentation/Translations/serverNames'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { runSponsoredAction } from './sponsored'

interface SponsoredButtonProps {
  post: FeedItem
  isOwn: boolean
  engagement: PostEngagement
  /** On a video in the pager: omits the border below the button. */
  isOnVideo?: boolean
}

/**
 * The advertiser's button, such as "Follow". Outlined once the viewer follows the advertiser. While
 * acting as a page, its label adds that the person follows as themselves.
 */
export function SponsoredButton({
  post,
  isOwn,
  engagement,
  isOnVideo = false,
}: SponsoredButtonProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const { page: actingPage } = useActor()
  const asYourselfText = useAsYourselfText()
  const callToAction = getCallToAction(post, isOwn)
  if (!callToAction) return null

  const isFollow = callToAction.key === 'FOLLOW'
  const isFollowing = isFollow && engagement.state.following
  const label = isFollowing
    ? t('postCard.following')
    : translateServerName(callToAction.label, language)
  const press = () => {
    // Ignores a second quick press while the screen that the first one opened is sliding in.
    if (navigation.isFocused()) void runSponsoredAction(callToAction, post, engagement, actingPage)
  }
  return (
    <View
      style={[styles.row, !isOnVideo && { borderBottomWidth: 1, borderColor: palette.base_300 }]}
    >
      <CommonButton
        isSmall
        label={isFollow && asYourselfText ? `${label} · ${asYourselfText}` : label}
        variant={isFollowing ? 'outline' : 'primary'}
        onPress={press}
        buttonStyle={styles.button}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  button: { flex: 1 },
  row: { flexDirection: 'row', marginHorizontal: 16, paddingVertical: 12 },
})
