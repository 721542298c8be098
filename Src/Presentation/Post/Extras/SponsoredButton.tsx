import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { callToActionOf } from '@/Presentation/Post/Card/postRules'
import type { PostEngagement } from '@/Presentation/Post/Engagement/usePostEngagement'
import { useAsYourself } from '@/Presentation/Relations/useAsYourself'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { serverName } from '@/Presentation/Translations/serverNames'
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

/** The advertiser's button, such as "Follow". Outlined once the viewer follows the advertiser. */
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
  const asYourself = useAsYourself()
  const call = callToActionOf(post, isOwn)
  if (!call) return null

  const isFollow = call.key === 'FOLLOW'
  const isDone = isFollow && engagement.now.following
  const label = isDone ? t('postCard.following') : serverName(call.label, language)
  const press = () => {
    // Ignores a second quick press while the screen that the first one opened is sliding in.
    if (navigation.isFocused()) void runSponsoredAction(call, post, engagement, actingPage)
  }
  return (
    <View
      style={[styles.row, !isOnVideo && { borderBottomWidth: 1, borderColor: palette.base_300 }]}
    >
      <CommonButton
        isSmall
        label={isFollow && asYourself ? `${label} · ${asYourself}` : label}
        variant={isDone ? 'outline' : 'primary'}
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
