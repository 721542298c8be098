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
  /** Without the line that parts it from the rows below. */
  isOnVideo?: boolean
}

/** What an advertiser asks people to do. It goes quiet once they follow. */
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
    // A second quick press still lands here while the screen that the first one opened comes in.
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
