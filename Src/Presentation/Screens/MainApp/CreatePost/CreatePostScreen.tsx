/*
 * Puts the composer together: a header with the post button, the form for the chosen kind of
 * draft, the photos and the tool bar. One `composer` object is created here and handed to the
 * hooks for photos, publishing, leaving and the camera, so they all act on the same draft. The
 * same screen serves new and edited posts, and `editedPost` decides the titles, the tabs and which
 * tools remain. Child components get the draft and report changes through `change`.
 */
import { StyleSheet, View } from 'react-native'
import { FormScroll, KeyboardLift } from '@/Platform/touch/keyboard'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Notice } from '@/Presentation/Components/Cards/Notice'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { ContestLine } from '@/Presentation/Contests/ContestLine'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { PermissionGate } from '@/Presentation/Profile/PermissionGate'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { canHavePhotos } from '@/Services/Posts/drafts/editedPost'
import { AuthorRow } from './AuthorRow'
import { ComposerTabs } from './ComposerTabs'
import { ComposerText } from './ComposerText'
import { ComposerTools } from './ComposerTools'
import { PostLayout } from './PostLayout'
import { BloodCardForm } from './Requests/BloodCardForm'
import { OfferForm } from './Requests/OfferForm'
import type { RequestFormProps } from './Requests/RequestForm'
import { type Composer, useComposer } from './useComposer'
import { useConfirmCloseDraft } from './useConfirmCloseDraft'
import { type Photos, useCameraOnOpening, usePhotos } from './usePhotos'
import { usePublishing } from './usePublishing'

/** Where a person writes a post, asks for blood, offers something, or changes what they posted. */
export function CreatePostScreen() {
  // The composer is a component of its own so that its hooks, which set up a draft and may open
  // the camera, run only once the gate renders its children.
  const { t } = useTranslation()
  return (
    <PermissionGate
      permission="can_create_posts"
      name="CreatePostScreen"
      title={t('createPost.header.create')}
    >
      <PostComposer />
    </PermissionGate>
  )
}

function PostComposer() {
  const { t, language } = useTranslation()
  const composer = useComposer()
  const { draft, change, editedPost, params, visibility } = composer
  // A contest named in the route comes first, then the one the edited post belongs to. With a
  // contest id but no title this is still an object, so the checks below treat the draft as an
  // entry. It is undefined for an ordinary post.
  const contest = params?.contestId ? { title: params.contestTitle } : editedPost?.contest
  const photos = usePhotos(composer)
  const { handlePost, isBusy, isWaiting, field } = usePublishing(composer)
  // Comes after `usePublishing` because leaving depends on whether a save is in progress.
  const leave = useConfirmCloseDraft(composer, isBusy)
  useCameraOnOpening(composer, photos)
  useHideTabBarOnFocus()
  const isBlood = draft.kind === 'blood'
  // The blood form has its own control for a photo, so the bar is left out there. An edited post
  // gets it only if that post can have photos.
  const hasTools = !isBlood && (!editedPost || canHavePhotos(editedPost))
  // Saving and picking photos both show the spinner and disable the button, while `isWaiting`
  // disables it without a spinner. The tabs for changing the kind are limited to new drafts
  // outside a contest.
  return (
    <ScreenFrame
      name="CreatePostScreen"
      title={t(editedPost ? 'createPost.header.edit' : 'createPost.header.create')}
      onBack={leave}
      end={
        <CommonButton
          label={t(editedPost ? 'createPost.header.update' : 'createPost.header.post')}
          loading={isBusy || photos.isPicking}
          disabled={isBusy || photos.isPicking || isWaiting}
          onPress={handlePost}
          isSmall
          buttonStyle={styles.post}
        />
      }
    >
      {/* Disabled while a post is being saved: changes made meanwhile would be lost. */}
      <KeyboardLift style={[styles.grow, editedPost && isBusy && styles.busy]}>
        <FormScroll style={styles.grow} contentContainerStyle={styles.content}>
          {contest ? (
            <View style={styles.contest}>
              <ContestLine title={contest.title} visibility={visibility} />
            </View>
          ) : (
            !editedPost && <ComposerTabs draft={draft} change={change} />
          )}
          <AuthorRow
            author={composer.author}
            visibility={visibility}
            isContestEntry={contest !== undefined}
            onChoose={(chosen) => change({ visibility: chosen })}
          />
          <Body composer={composer} photos={photos} fieldStateOf={field} />
          {draft.lostPhotos !== undefined && (
            <View style={styles.notice}>
              <Notice tone="warning" icon="images-outline">
                {t('createPost.photosLost', { count: formatDigits(draft.lostPhotos, language) })}
              </Notice>
            </View>
          )}
          {!isBlood && <PostLayout composer={composer} photos={photos} />}
        </FormScroll>
        {hasTools && <ComposerTools composer={composer} photos={photos} />}
      </KeyboardLift>
    </ScreenFrame>
  )
}

/**
 * The type of `fieldStateOf` is taken from the form's own props, so the two cannot drift apart.
 */
interface BodyProps {
  composer: Composer
  photos: Photos
  fieldStateOf: RequestFormProps['field']
}

/**
 * Picks the input for the draft's kind: free text for 'post', the blood form for 'blood' and the
 * offer form for everything else.
 */
function Body({ composer: { draft, change }, photos, fieldStateOf }: BodyProps) {
  const { kind } = draft
  if (kind === 'post') {
    return <ComposerText draft={draft} onChange={(text) => change({ text })} />
  }
  const form = {
    field: fieldStateOf,
    details: draft.details[kind] ?? {},
    // Merges the changed fields into this kind's details and leaves those of other kinds alone, so
    // switching tabs loses nothing typed. With `{ units: '2' }` stored for 'blood', a change of `{
    // bloodGroup: 'A+' }` gives both fields. Working from the details passed to the callback, not
    // those of this render, avoids overwriting a change made in between.
    onChange: (fields: object) =>
      change(({ details }) => ({
        details: { ...details, [kind]: { ...details[kind], ...fields } },
      })),
  }
  // The key makes React build a new form when the kind changes, so no internal state carries over
  // from one kind of offer to another.
  if (kind !== 'blood') return <OfferForm key={kind} kind={kind} {...form} />
  // The blood form shows the first photo alone. `photoPreviewUri` is undefined just when there is
  // no photo; a photo that lacks a small version still passes a string.
  const [photo] = draft.photos
  return (
    <BloodCardForm
      {...form}
      photoPreviewUri={photo && (photo.small ?? '')}
      onAddPhotoPress={() => photos.handleGalleryImagePicker(1)}
      onRemovePhotoPress={() => photo && photos.remove(photo)}
    />
  )
}

/**
 * `busy` dims the content and also blocks touches, which opacity alone would not do.
 */
const styles = StyleSheet.create({
  grow: { flex: 1 },
  busy: { opacity: 0.6, pointerEvents: 'none' },
  content: { flexGrow: 1, paddingBottom: 24 },
  post: { marginRight: 8 },
  notice: { paddingHorizontal: 16, paddingVertical: 8 },
  contest: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 8 },
})
