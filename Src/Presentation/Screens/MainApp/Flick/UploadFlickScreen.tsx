import { useRef } from 'react'
import { StyleSheet, TextInput, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { currentToken } from '@/Core/Session/token'
import { showAlert } from '@/Platform/dialogs/alert'
import { FormScroll, KeyboardLift } from '@/Platform/touch/keyboard'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { AudienceChips } from '@/Presentation/Components/Choices/AudienceChips'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { ContestLine } from '@/Presentation/Contests/ContestLine'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { AuthorHead } from '@/Presentation/Profile/AuthorHead'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { fontStyle } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { openScreenForUpload } from '@/Presentation/Uploads/uploadPlace'
import { changeDraft, flickDraftName, useDraft } from '@/Services/Posts/drafts/drafts'
import type { NewFlick } from '@/Services/Posts/sending/createFlickPost'
import { allowedVisibility, visibilityChoices } from '@/Services/Posts/sending/newPost'
import { startUploadTask } from '@/Services/Uploads/postUploadService'
import { FlickPair } from './FlickPair'
import { flickMedia } from './flickMedia'

const MAX_CAPTION = 500

/** The last step before a Flick goes into the feed. */
export function UploadFlickScreen() {
  const palette = useDravikTheme()
  const { RWidth, RHeight } = useResponsiveSize()
  const { bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { backPhoto, frontPhoto, ...contest } = useRouteParams<'UploadFlickScreen'>()
  const actor = useActor()
  const { pageId, isPrivate } = actor
  const draft = flickDraftName(actor)
  const { text, visibility: chosenVisibility = isPrivate ? 'FRIENDS' : 'PUBLIC' } = useDraft(draft)
  const isContestEntry = contest.contestId !== undefined
  const visibility =
    pageId === undefined ? allowedVisibility(chosenVisibility, isContestEntry) : 'PUBLIC'
  const isPosted = useRef(false)
  useHideTabBarOnFocus()

  const post = () => {
    if (isPosted.current) return
    if (!currentToken()) return void showAlert(t('flick.signIn'))
    isPosted.current = true
    const caption = text.trim()
    const input: NewFlick = { text: caption, visibility, contestId: contest.contestId, pageId }
    startUploadTask({ kind: 'flick', caption, input, media: flickMedia(backPhoto, frontPhoto) })
    openScreenForUpload('feed')
  }
  const { contestTitle } = contest
  // Leaves room for the caption and, for a contest entry, the contest's line, also on short phones.
  const width = Math.min(RWidth - 32, (RHeight - (isContestEntry ? 472 : 392)) / 1.4)

  return (
    <ScreenFrame
      name="UploadFlickScreen"
      title={contestTitle ? t('flick.titleFor', { title: contestTitle }) : t('flick.title')}
    >
      <KeyboardLift style={styles.grow}>
        <FormScroll style={styles.grow} contentContainerStyle={styles.content}>
          <AuthorHead author={actor} />
          <FlickPair
            back={backPhoto}
            front={frontPhoto}
            style={[styles.pair, { width, height: width * 1.4 }]}
          >
            <CommonTypography variant="small" textStyle={styles.hint}>
              {t('flick.toggleHint')}
            </CommonTypography>
          </FlickPair>
          <TextInput
            multiline
            aria-label={t('flick.caption')}
            placeholder={t('flick.caption')}
            placeholderTextColor={palette.secondaryContent}
            maxLength={MAX_CAPTION}
            value={text}
            onChangeText={(caption) => changeDraft(draft, { text: caption })}
            style={[
              styles.caption,
              { color: palette.primaryContent, backgroundColor: palette.surface4 },
            ]}
          />
          {isContestEntry && <ContestLine title={contestTitle} visibility={visibility} />}
          {pageId === undefined && (
            <View style={styles.audience}>
              <CommonTypography variant="semiRegular" fontFamily="Medium">
                {t('flick.audience')}
              </CommonTypography>
              <AudienceChips
                choices={visibilityChoices(isContestEntry)}
                chosen={visibility}
                onChoose={(next) => changeDraft(draft, { visibility: next })}
              />
            </View>
          )}
        </FormScroll>
        <View style={[styles.foot, { paddingBottom: bottom + 10, borderColor: palette.base_300 }]}>
          <CommonButton
            variant="outline"
            label={t('flick.retake')}
            onPress={() => navigation.popTo('FlickRecordScreen', { ...contest, take: Date.now() })}
            buttonStyle={styles.button}
          />
          <CommonButton label={t('flick.post')} onPress={post} buttonStyle={styles.button} />
        </View>
      </KeyboardLift>
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  content: { gap: 16, padding: 16 },
  pair: { alignSelf: 'center', borderRadius: 16 },
  hint: {
    position: 'absolute',
    bottom: 12,
    left: 12,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 14,
    overflow: 'hidden',
    color: 'white',
    backgroundColor: 'rgba(30, 30, 34, 0.6)',
    pointerEvents: 'none',
  },
  caption: {
    minHeight: 88,
    padding: 14,
    borderRadius: 12,
    ...fontStyle('Regular'),
    fontSize: 16,
    textAlignVertical: 'top',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  audience: { gap: 10 },
  foot: { flexDirection: 'row', gap: 12, paddingTop: 10, paddingHorizontal: 16, borderTopWidth: 1 },
  button: { flex: 1 },
})
