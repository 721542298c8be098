/*
 * Draws the bar of buttons for adding things to a draft, topped by a strip of background colours
 * while the draft can take one. It holds no state: which parts appear is worked out on each render
 * from the draft, the edited post and the route parameters in `composer`. A colour choice goes
 * back into the draft through `change`, and the gallery and camera buttons call handlers from
 * `photos`. The other two buttons leave the draft as it is and navigate to another screen.
 */
import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { PostBackground } from './PostBackground'
import type { Composer } from './useComposer'
import type { Photos } from './usePhotos'

interface ComposerToolsProps {
  composer: Composer
  photos: Photos
}

/** The bar above the keyboard: background colours, photos, camera, Dodar and Flick. */
export function ComposerTools({ composer, photos }: ComposerToolsProps) {
  const palette = useDravikTheme()
  const { bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { draft, change, editedPost, params } = composer
  const { kind, colours } = draft
  // Adding the first photo hides the colour strip and the videocam button; removing the last one
  // brings them back.
  const hasPhotos = draft.photos.length > 0
  // False for the other kinds of draft and for an edited post. The colours and the flash button
  // need it, while the videocam button tests just `editedPost` and so can also appear for other
  // kinds.
  const isNewPost = kind === 'post' && !editedPost
  // Nothing but the exact value 'PHOTO' restricts the tools. Without route parameters the left
  // side is undefined, which differs from 'PHOTO', so everything stays available.
  const acceptsAnyFormat = params?.contestAllowedTypes !== 'PHOTO'
  // The override has to come after the spread to win, so the next screen does not receive this
  // screen's request to open the camera. Spreading undefined parameters is harmless and leaves an
  // object with just the cleared flag.
  const contestParams = { ...params, launchCameraOnOpen: undefined }
  return (
    <View
      style={[
        styles.panel,
        {
          paddingBottom: bottom,
          backgroundColor: surfaceColour(palette),
          borderColor: palette.base_300,
        },
      ]}
    >
      {isNewPost && acceptsAnyFormat && !hasPhotos && (
        <PostBackground
          currentBackgroundColor={colours}
          setCurrentBackgroundColor={(chosen) => change({ colours: chosen })}
        />
      )}
      <View style={styles.tools}>
        <Tool
          icon="images"
          colour="#27AE60"
          text={t('createPost.options.photos')}
          accessibilityLabel={t('createPost.options.photoFromGallery')}
          onPress={() => (editedPost ? photos.add() : photos.handleGalleryImagePicker())}
        />
        <Tool
          icon="camera"
          colour="#2F80ED"
          text={t('createPost.options.camera')}
          accessibilityLabel={t('createPost.options.camera')}
          onPress={photos.handleTakePhoto}
        />
        {!editedPost && acceptsAnyFormat && !hasPhotos && (
          <Tool
            icon="videocam"
            colour="#FF4E8C"
            text={t('createPost.options.feels')}
            accessibilityLabel={t('createPost.options.uploadFeels')}
            onPress={() =>
              navigation.navigate(
                'MainApp',
                {
                  screen: 'CreateFeelsStack',
                  params: { screen: 'AddPostScreen', params: contestParams },
                },
                { pop: true },
              )
            }
          />
        )}
        {isNewPost && acceptsAnyFormat && (
          <Tool
            icon="flash"
            colour="#E2A200"
            text={t('createPost.options.flick')}
            accessibilityLabel={t('createPost.flickTheMoment')}
            onPress={() => navigation.navigate('FlickRecordScreen', contestParams)}
          />
        )}
      </View>
    </View>
  )
}

/**
 * `text` is what is drawn, and `accessibilityLabel` replaces it for screen readers, so the label
 * can say more than fits under an icon.
 */
interface ToolProps {
  icon: IconName
  colour: string
  text: string
  accessibilityLabel: string
  onPress(): void
}

/**
 * The tools share the row equally through `flex: 1`, so the layout holds for two buttons as well
 * as four. A long translation is cut to one line instead of making its button taller than the
 * rest.
 */
function Tool({ icon, colour, text, accessibilityLabel, onPress }: ToolProps) {
  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      onPress={onPress}
      style={({ pressed }) => [styles.tool, pressed && styles.pressed]}
    >
      <Icon name={icon} size={24} color={colour} />
      <CommonTypography variant="small" fontFamily="Medium" numberOfLines={1}>
        {text}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  panel: { borderTopWidth: 1 },
  tools: { flexDirection: 'row', justifyContent: 'space-evenly' },
  tool: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    minHeight: 58,
    paddingHorizontal: 4,
  },
  pressed: { opacity: 0.6 },
})
