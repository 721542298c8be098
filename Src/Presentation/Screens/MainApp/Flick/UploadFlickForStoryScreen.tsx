import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { AudienceChips } from '@/Presentation/Components/Choices/AudienceChips'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SoundPill } from '@/Presentation/Sounds/SoundPill'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Visibility } from '@/Services/Posts/sending/newPost'
import { useShareStory } from '../CreateStory/useShareStory'
import { useStoryAudience } from '../CreateStory/useStoryAudience'
import { useStorySoundChoice } from '../CreateStory/useStorySoundChoice'
import { FlickPair } from './FlickPair'
import { flickMedia } from './flickMedia'

/** The last step before a Flick becomes a story. */
export function UploadFlickForStoryScreen() {
  const { RWidth, RHeight } = useResponsiveSize()
  const { bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { backPhoto, frontPhoto } = useRouteParams<'UploadFlickForStoryScreen'>()
  const [visibility, setVisibility] = useState<Visibility>()
  const audience = useStoryAudience(visibility, setVisibility)
  const { sound, pillProps, sheet } = useStorySoundChoice()
  const share = useShareStory()
  const { isPage } = useActor()
  const post = () => {
    if (!backPhoto || !frontPhoto) {
      return void showAlert(t('stories.errorTitle'), t('flick.photoMissing'))
    }
    share(
      { type: 'FLICK_THE_MOMENT', visibility: audience.chosen, sound },
      flickMedia(backPhoto, frontPhoto),
    )
  }
  // Leaves room for the texts and the button below, also on short phones.
  const width = Math.min(RWidth - 48, (RHeight - 300) / 1.35)

  return (
    <ScreenFrame
      name="UploadFlickForStoryScreen"
      title={t('flick.storyTitle')}
      end={
        <CommonButton
          label={t('stories.share')}
          onPress={post}
          buttonStyle={styles.share}
          isSmall
        />
      }
    >
      <View style={[styles.content, { paddingBottom: bottom + 16 }]}>
        <AudienceChips {...audience} />
        {isPage && (
          <CommonTypography variant="small" color="secondaryContent" textStyle={styles.centred}>
            {t('flick.asYourself')}
          </CommonTypography>
        )}
        <FlickPair
          back={backPhoto}
          front={frontPhoto}
          style={[styles.pair, { width, height: width * 1.35 }]}
        >
          <SoundPill {...pillProps} style={styles.sound} />
        </FlickPair>
        <CommonTypography variant="small" color="secondaryContent">
          {t('flick.swapHint')}
        </CommonTypography>
        <CommonButton
          variant="outline"
          label={t('flick.retake')}
          onPress={() =>
            navigation.popTo('FlickRecordScreen', { forStory: true, take: Date.now() })
          }
          buttonStyle={styles.retake}
        />
      </View>
      {sheet}
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  share: { marginRight: 8 },
  content: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 14 },
  centred: { textAlign: 'center' },
  pair: { borderRadius: 16 },
  sound: { position: 'absolute', bottom: 14, left: 14 },
  retake: { minWidth: 140 },
})
