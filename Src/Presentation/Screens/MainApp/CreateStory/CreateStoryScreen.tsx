import { useEffect, useEffectEvent, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { pickMedia } from '@/Platform/photos/mediaPicker'
import { hideKeyboard, KeyboardLift } from '@/Platform/touch/keyboard'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { AudienceChips } from '@/Presentation/Components/Choices/AudienceChips'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { PermissionGate } from '@/Presentation/Profile/PermissionGate'
import { SoundPill } from '@/Presentation/Sounds/SoundPill'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translator, useTranslation } from '@/Presentation/Translations/translator'
import type { PostDraft } from '@/Services/Posts/drafts/draft'
import {
  changeDraft,
  deleteDraft,
  keepPhotoFile,
  storyDraftName,
  useDeleteEmptyDraft,
  useDraft,
} from '@/Services/Posts/drafts/drafts'
import { pickForDraft } from '@/Services/Posts/drafts/lostPhotos'
import { type StoryColour, storyColours } from '@/Services/Stories/storyColours'
import type { UploadMediaItem } from '@/Services/Uploads/uploadTask.types'
import { nullIfFailed, takeAndCropPhoto } from '../CreatePost/photoTools'
import { StoryMedia } from './StoryMedia'
import { type StoryTab, StoryTabs } from './StoryTabs'
import { StoryText } from './StoryText'
import { useShareStory } from './useShareStory'
import { useStoryAudience } from './useStoryAudience'
import { useStorySoundChoice } from './useStorySoundChoice'

const MAX_VIDEO_SEC = 120

/** Creates a story: either a text, or a photo or video. If there are both, the open tab decides. */
export function CreateStoryScreen() {
  const { t } = useTranslation()
  return (
    <PermissionGate
      permission="can_create_posts"
      name="CreateStoryScreen"
      title={t('stories.title')}
    >
      <StoryComposer />
    </PermissionGate>
  )
}

function StoryComposer() {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const actor = useActor()
  const draftName = storyDraftName(actor)
  const { text, photos, colours, visibility } = useDraft(draftName)
  useDeleteEmptyDraft(draftName)
  const updateDraft = (fields: Partial<PostDraft>) => changeDraft(draftName, fields)
  const [media] = photos
  const colour =
    storyColours.find(({ background: ground }) => ground === colours?.backgroundColor) ??
    (storyColours[0] as StoryColour)
  const [tab, setTab] = useState<StoryTab>(text ? 'background' : 'gallery')
  const audience = useStoryAudience(visibility, (chosen) => updateDraft({ visibility: chosen }))
  const { sound, isChoosing, pillProps, sheet } = useStorySoundChoice()
  const share = useShareStory(() => deleteDraft(draftName))

  const isText = tab === 'background'
  const isReady = isText ? text.trim() !== '' : media !== undefined

  const addMedia = async (pick: () => Promise<UploadMediaItem | undefined>) => {
    const picked = await pickForDraft(draftName, pick)
    if (picked) updateDraft({ photos: [await keepPhotoFile(picked)] })
  }
  const openTab = async (next: StoryTab) => {
    hideKeyboard()
    if (next === 'flick') return navigation.navigate('FlickRecordScreen', { forStory: true })
    setTab(next)
    if (next === 'gallery') await addMedia(pickStoryMedia)
    if (next === 'camera') await addMedia(async () => (await takeAndCropPhoto())[0])
  }
  const openGalleryIfEmpty = useEffectEvent(() => {
    if (!text && !media) void openTab('gallery')
  })
  useEffect(() => openGalleryIfEmpty(), [])
  const handleShareStory = () => {
    hideKeyboard()
    const common = { visibility: audience.chosen, sound }
    if (isText) share({ ...common, type: 'TEXT', text: text.trim(), colour: colour.background })
    else if (media) share({ ...common, type: media.kind === 'video' ? 'VIDEO' : 'PHOTO' }, [media])
  }
  const hasContent = text.trim() !== '' || media !== undefined
  const confirmClose = useConfirmClose(
    hasContent && {
      title: t('stories.leaveTitle'),
      message: t('stories.leave'),
      button: t('stories.discard'),
    },
    () => deleteDraft(draftName, { deletesFiles: true }),
  )

  return (
    <ScreenFrame
      name="CreateStoryScreen"
      title={t('stories.title')}
      onBack={confirmClose}
      end={
        isReady ? (
          <CommonButton
            label={t('stories.post')}
            onPress={handleShareStory}
            buttonStyle={styles.post}
            isSmall
          />
        ) : undefined
      }
    >
      <KeyboardLift style={styles.grow}>
        {isReady && (
          <View style={styles.audience}>
            <AudienceChips {...audience} isPage={actor.isPage} />
          </View>
        )}
        <View style={styles.grow}>
          {isText ? (
            <StoryText
              text={text}
              colour={colour}
              onText={(written) => updateDraft({ text: written })}
              onColour={(chosen) =>
                updateDraft({
                  colours: { backgroundColor: chosen.background, textColor: chosen.text },
                })
              }
            />
          ) : media ? (
            <StoryMedia
              key={media.address}
              media={media}
              isMuted={isChoosing || sound !== undefined}
              onRemove={() => updateDraft({ photos: [] })}
            />
          ) : (
            <EmptyStory onPress={() => void openTab('gallery')} />
          )}
          {(isText || media) && (
            <SoundPill {...pillProps} style={isText ? styles.soundAbove : styles.soundBelow} />
          )}
        </View>
        <StoryTabs chosen={tab} colour={colour} onChoose={(next) => void openTab(next)} />
      </KeyboardLift>
      {sheet}
    </ScreenFrame>
  )
}

async function pickStoryMedia(): Promise<UploadMediaItem | undefined> {
  const [picked] = (await nullIfFailed(pickMedia({ kinds: 'both' }))) ?? []
  if (!picked) return undefined
  const { address, kind, mimeType, name, durationSec = 0 } = picked
  if (kind === 'video' && durationSec > MAX_VIDEO_SEC) {
    const t = translator.getT()
    void showAlert(t('stories.tooLongTitle'), t('stories.tooLong'))
    return undefined
  }
  return { address, kind, mimeType, name }
}

function EmptyStory({ onPress }: { onPress(): void }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { name, image } = useActor()
  return (
    <View style={styles.start}>
      <View style={[styles.ring, { borderColor: palette.primary }]}>
        <FeedAvatar
          image={image}
          name={name}
          size={88}
          backgroundColor={`${palette.primary}20`}
          textColor={palette.primary}
        />
      </View>
      <CommonTypography variant="subHeading3" fontFamily="Bold" numberOfLines={1}>
        {name || t('stories.yours')}
      </CommonTypography>
      <CommonTypography color="secondaryContent" textStyle={styles.centred}>
        {t('stories.start')}
      </CommonTypography>
      <CommonButton label={t('stories.choose')} onPress={onPress} buttonStyle={styles.choose} />
    </View>
  )
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  post: { marginRight: 8 },
  audience: { paddingHorizontal: 16, paddingVertical: 10 },
  soundAbove: { position: 'absolute', top: 16, left: 16 },
  soundBelow: { position: 'absolute', bottom: 16, left: 16 },
  start: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 10, padding: 32 },
  ring: { padding: 4, marginBottom: 6, borderWidth: 2, borderRadius: 50 },
  centred: { textAlign: 'center' },
  choose: { marginTop: 10 },
})
