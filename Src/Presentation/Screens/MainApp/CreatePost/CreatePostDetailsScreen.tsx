/*
 * Shows the draft as a finished post, then one block for each photo where it can be captioned,
 * edited or removed, and last the buttons to add photos or publish. The draft from `useNewPost` is
 * the single source: the photo tools work on the same object, and the preview and blocks are drawn
 * from it again after each change. Publishing runs the field check for request kinds first and the
 * general draft check second. The first problem found is shown in an alert and stops there;
 * otherwise the post is published and another screen opens.
 */
import { StyleSheet, View } from 'react-native'
import { useRouteParams } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { Picture } from '@/Platform/photos/Picture'
import { GrowingInput } from '@/Platform/touch/GrowingInput'
import { FormScroll } from '@/Platform/touch/keyboard'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { SinglePost } from '@/Presentation/Post/Card/SinglePost'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { fontStyle } from '@/Presentation/Theme/typography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { openScreenForUpload } from '@/Presentation/Uploads/uploadPlace'
import type { DraftMediaItem, PostDraft } from '@/Services/Posts/drafts/draft'
import { buildPreview } from '@/Services/Posts/drafts/draftPreview'
import type { FeedUserDetails } from '@/Services/Posts/reading/records'
import { RequestPreview } from './Requests/RequestPreview'
import { validateCategoryData } from './Requests/validateCategoryData'
import { useNewPost } from './useComposer'
import { usePhotos } from './usePhotos'
import { useDraftCheck } from './usePublishing'

/** A preview of the post, with a caption field for each of its photos. */
export function CreatePostDetailsScreen() {
  const { t } = useTranslation()
  const params = useRouteParams<'CreatePostDetailsScreen'>()
  const newPost = useNewPost(params)
  const findProblem = useDraftCheck(params)
  const { draft } = newPost
  const { photos } = draft
  useHideTabBarOnFocus()
  // Given the whole `newPost` object rather than a copy of its photos, so the photo tools and the
  // preview refer to one draft.
  const photoTools = usePhotos(newPost)

  // Disables the button once all photos are removed: a text alone is posted from the composer.
  const isEmpty = draft.kind === 'post' && !photos.length

  const publish = () => {
    // False for a plain post, which has no request fields to check. For other kinds, a form that
    // was never filled in has no entry in `details`, so an empty object is checked in its place
    // and its missing fields can be reported.
    const fieldError =
      draft.kind !== 'post' && validateCategoryData(draft.kind, draft.details[draft.kind] ?? {})
    // A field error takes priority, and `findProblem` is then not called at all. `as const` keeps
    // the title and text a fixed pair, which lets the result be spread into the arguments of
    // `showAlert`.
    const problem = fieldError
      ? ([t('createPost.errors.missingInfoTitle'), t(fieldError)] as const)
      : findProblem(draft)
    // `void` drops whatever the alert returns, so the button handler has no result. The draft is
    // left as it was and the person stays here to correct it.
    if (problem) return void showAlert(...problem)
    newPost.publish()
    openScreenForUpload('feed')
  }

  // Blocks are keyed by photo address, not by index, so each caption field stays with its photo.
  // When the second of three photos is removed, the third keeps its own input and merely changes
  // its number from 3 to 2. Two photos with the same address in one draft would break this. The
  // publish button is also blocked while photos are being picked, so a post cannot go out halfway
  // through.
  return (
    <ScreenFrame
      name="CreatePostDetailsScreen"
      title={t('createPost.preview.title')}
      background="cards"
    >
      <FormScroll contentContainerStyle={styles.content}>
        <Preview draft={draft} author={newPost.author} />
        {photos.map((photo, index) => (
          <PhotoBlock
            key={photo.address}
            photo={photo}
            number={index + 1}
            onCaption={(caption) => photoTools.setCaption(photo, caption)}
            onEdit={() => photoTools.openEditor(photo)}
            onRemove={() => photoTools.remove(photo)}
          />
        ))}
        <View style={styles.buttons}>
          <CommonButton
            variant="outline"
            label={t('createPost.preview.addMorePhotos')}
            onPress={photoTools.add}
          />
          <CommonButton
            label={t('createPost.preview.postNow')}
            loading={photoTools.isPicking}
            disabled={photoTools.isPicking || isEmpty}
            onPress={publish}
          />
        </View>
      </FormScroll>
    </ScreenFrame>
  )
}

/**
 * Feeds the draft through `buildPreview` to get a post record that the ordinary post card can
 * draw. A request also gets its details below the card.
 */
function Preview({ draft, author }: { draft: PostDraft; author: FeedUserDetails }) {
  const { t } = useTranslation()
  const { kind, photos, layout } = draft
  const post = buildPreview(draft, author)
  // An arrangement is named only if it can be seen: a single photo with the 'modern' layout still
  // gets the general preview title, and so do five photos with 'default'.
  const hasLayout = photos.length > 1 && layout !== 'default'
  return (
    <View style={styles.preview}>
      <View style={styles.facts}>
        <CommonTypography variant="semiRegular" fontFamily="Medium">
          {hasLayout
            ? t('createPost.preview.layout', {
                layout: t(`createPost.layout.${layout}`).toLowerCase(),
              })
            : t('createPost.preview.postPreview')}
        </CommonTypography>
        {!post.postDetails.trim() && (
          <CommonTypography variant="semiRegular" color="secondaryContent">
            {t('createPost.preview.noCaption')}
          </CommonTypography>
        )}
      </View>
      <SinglePost isPreview showFollowing={false} showOwnerInsights={false} post={post} />
      {kind !== 'post' && <RequestPreview kind={kind} details={draft.details[kind] ?? {}} />}
    </View>
  )
}

/**
 * `number` counts from 1 and is used for the spoken label. The callbacks are already bound to this
 * photo, so the block does not need to know its place in the draft.
 */
interface PhotoBlockProps {
  photo: DraftMediaItem
  number: number
  onCaption(caption: string): void
  onEdit(): void
  onRemove(): void
}

/**
 * The caption field is controlled and the block keeps no text itself: typing goes out through
 * `onCaption` and comes back as `photo.caption`. If the draft did not take the change, the field
 * would fall back to the old text.
 */
function PhotoBlock({ photo, number, onCaption, onEdit, onRemove }: PhotoBlockProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  // A plain function that returns an element. Declared as a component in here, it would be a new
  // type on every render and React would remount both buttons each time.
  const renderButton = (label: string, colour: string, onPress: () => void) => (
    <CommonTypography
      role="button"
      variant="semiRegular"
      fontFamily="Medium"
      onPress={onPress}
      textStyle={[styles.action, { color: colour }]}
    >
      {label}
    </CommonTypography>
  )
  // The caption fields and buttons have the same labels in every block, so the numbered group
  // label is what tells a screen reader user which photo they belong to.
  return (
    <View
      role="group"
      aria-label={t('postCard.photo', { number: formatDigits(number, language) })}
      style={[styles.block, { backgroundColor: surfaceColour(palette) }]}
    >
      <Picture source={photo.small ?? null} style={styles.photo} />
      <View style={styles.beside}>
        <GrowingInput
          accessibilityLabel={t('createPost.preview.imageCaptionPlaceholder')}
          value={photo.caption ?? ''}
          onChangeText={onCaption}
          placeholder={t('createPost.preview.imageCaptionPlaceholder')}
          placeholderTextColor={palette.secondaryContent}
          style={[styles.caption, { color: palette.primaryContent }]}
        />
        <View style={styles.actions}>
          {renderButton(t('createPost.preview.edit'), palette.primaryText, onEdit)}
          {renderButton(t('createPost.preview.remove'), palette.errorText, onRemove)}
        </View>
      </View>
    </View>
  )
}

/**
 * `pointerEvents: 'none'` on the preview makes the card something to look at: presses on it do
 * nothing. The caption field can grow from 60 to 140 in height. Its `fontSize` follows the spread
 * of `fontStyle`, so the size given here wins.
 */
const styles = StyleSheet.create({
  content: { gap: 10, paddingBottom: 32 },
  preview: { gap: 10, pointerEvents: 'none' },
  facts: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    paddingTop: 12,
  },
  block: { flexDirection: 'row', gap: 12, padding: 12 },
  photo: { width: 96, height: 120, borderRadius: 10 },
  beside: { flex: 1, justifyContent: 'space-between' },
  caption: {
    minHeight: 60,
    maxHeight: 140,
    padding: 0,
    ...fontStyle('Regular'),
    fontSize: 16,
    textAlignVertical: 'top',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  actions: { flexDirection: 'row', gap: 24 },
  action: { paddingVertical: 10 },
  buttons: { gap: 12, padding: 16 },
})
