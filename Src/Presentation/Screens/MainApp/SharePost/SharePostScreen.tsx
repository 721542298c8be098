import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useClose, useRouteParams } from '@/Core/Navigation/routes'
import { extractApiErrorMessage } from '@/Core/Network'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { GrowingInput } from '@/Platform/touch/GrowingInput'
import { FormScroll } from '@/Platform/touch/keyboard'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { SharedPostPreview } from '@/Presentation/Post/Sheets/SharedPostPreview'
import { sharedPost } from '@/Presentation/Post/Sheets/sharedPost'
import { AuthorHead } from '@/Presentation/Profile/AuthorHead'
import { PermissionGate } from '@/Presentation/Profile/PermissionGate'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { getTypographyVariants } from '@/Presentation/Theme/typography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { postRouteCache } from '@/Services/Posts/lists/postRouteCache'
import { sharePost } from '@/Services/Posts/sending/sharePost'

const MAX_LENGTH = 500

/** Shares a post as a new post of the person or page, with an optional text. */
export function SharePostScreen() {
  const { t } = useTranslation()
  return (
    <PermissionGate
      permission="can_create_posts"
      name="SharePostScreen"
      title={t('sharing.screenTitle')}
    >
      <ShareForm />
    </PermissionGate>
  )
}

function ShareForm() {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const close = useClose()
  const actor = useActor()
  const { pageId, isPage, isPrivate } = actor
  const { post: postKey } = useRouteParams<'SharePostScreen'>() ?? {}
  const [originalPost] = useState(() => {
    const post = postRouteCache.get(postKey)
    return post && sharedPost(post)
  })
  const [text, setText] = useState('')
  const [isBusy, setBusy] = useState(false)
  const [errorMessage, setErrorMessage] = useState<string>()
  const isSharing = useRef(false)

  const confirmLeave = useConfirmClose(
    text.trim() !== '' &&
      !isBusy && {
        title: t('sharing.leaveTitle'),
        message: t('sharing.leave'),
        button: t('sharing.discard'),
      },
  )

  const share = async () => {
    if (!originalPost || isSharing.current) return
    const { postId, postDetails } = originalPost
    // At once: a second press may come before `isBusy` takes effect.
    isSharing.current = true
    const { showToast } = dialogsUntilSignOut()
    setBusy(true)
    setErrorMessage(undefined)
    const caption = text.trim()
    try {
      // `signalText`: tells the server what interests the person.
      const texts = { caption, signalText: caption || postDetails }
      // Private accounts share with friends only, as their settings promise for all new posts.
      const visibility = isPrivate && !isPage ? 'FRIENDS' : 'PUBLIC'
      await sharePost({ postId, ...texts, visibility }, pageId?.toString())
      showToast({ title: t('sharing.shared'), preset: 'done' })
      close()
    } catch (error) {
      const message = extractApiErrorMessage(error, t('sharing.failed'))
      if (navigation.isFocused()) setErrorMessage(message)
      else showToast({ title: t('sharing.failed'), message, preset: 'error' })
      isSharing.current = false
      setBusy(false)
    }
  }

  return (
    <ScreenFrame
      name="SharePostScreen"
      title={t('sharing.screenTitle')}
      onBack={confirmLeave}
      end={
        <SmallButton
          isMain
          label={t('sharing.shareNow')}
          isBusy={isBusy}
          onPress={share}
          style={styles.share}
        />
      }
    >
      <FormScroll contentContainerStyle={styles.form}>
        <AuthorHead author={actor} />
        <GrowingInput
          autoFocus
          value={text}
          onChangeText={setText}
          editable={!isBusy}
          maxLength={MAX_LENGTH}
          aria-label={t('sharing.caption')}
          placeholder={t('sharing.caption')}
          placeholderTextColor={palette.secondaryContent}
          selectionColor={palette.primary}
          style={[getTypographyVariants('Regular', palette).medium, styles.caption]}
        />
        <View style={styles.preview}>
          {originalPost && (
            <SharedPostPreview
              post={originalPost}
              emptyText={t('sharing.sharedPost')}
              maxLines={3}
            />
          )}
        </View>
        <CommonTypography variant="small" color="secondaryContent" textStyle={styles.counter}>
          {t('sharing.counter', { count: formatDigits(text.length, language) })}
        </CommonTypography>
        {errorMessage && (
          <View role="alert">
            <CommonTypography variant="semiRegular" color="errorText">
              {errorMessage}
            </CommonTypography>
          </View>
        )}
      </FormScroll>
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  share: { marginRight: 8 },
  form: { padding: 16, gap: 10 },
  caption: {
    minHeight: 120,
    maxHeight: 320,
    textAlignVertical: 'top',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  preview: { marginHorizontal: -20 },
  counter: { textAlign: 'right' },
})
