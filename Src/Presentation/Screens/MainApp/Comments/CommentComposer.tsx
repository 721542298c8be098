import { type ReactNode, useEffect, useRef, useState, useSyncExternalStore } from 'react'
import {
  Pressable,
  ScrollView,
  StyleSheet,
  type TextInput,
  View,
  type ViewStyle,
} from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { truncateWithEllipsis } from '@/Core/shortText'
import { Picture } from '@/Platform/photos/Picture'
import { GrowingInput } from '@/Platform/touch/GrowingInput'
import { focusField, hideKeyboard } from '@/Platform/touch/keyboard'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { GifPickerModal } from '@/Presentation/Gifs/GifPickerModal'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { getTypographyVariants } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { CommentAuthor } from '@/Services/Comments/comment'
import type { CommentDrafts, Draft } from './drafts'

const EMOJI = ['😂', '😳', '😁', '🥰', '😌', '😅', '🥺', '❤️', '🔥', '👏']

interface CommentComposerProps {
  author: CommentAuthor
  drafts: CommentDrafts
  /** Sends the draft in the field. */
  onSubmit(): Promise<void>
}

/** The input bar for comments and replies, with emoji, GIFs and unsent drafts. */
export function CommentComposer({ author, drafts, onSubmit }: CommentComposerProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const input = useRef<TextInput>(null)
  const { inField: current, unsent } = useSyncExternalStore(drafts.subscribe, drafts.read)
  const { text, gif, replyTo, hasLostAnswered } = current
  const [isComposerFocused, setComposerFocused] = useState(false)
  const [submitting, runUnlessBusy] = useBusy()
  const [isGifPickerOpen, setGifPickerOpen] = useState(false)
  const canSubmit = !submitting && (text.trim() !== '' || gif !== undefined)

  useEffect(() => {
    if (replyTo) focusField(input.current)
  }, [replyTo])

  const send = () => {
    hideKeyboard()
    return onSubmit()
  }

  // Split at the name, which is shown in bold: its position depends on the language.
  const [beforeName, afterName] = t('comments.replyingTo', { name: '\n' }).split('\n')

  return (
    <View style={[styles.bar, { borderColor: palette.base_300 }]}>
      {replyTo && (
        <View style={styles.banner}>
          <CommonTypography
            variant="small"
            color="secondaryContent"
            numberOfLines={1}
            textStyle={styles.grow}
          >
            {beforeName}
            <CommonTypography variant="small" fontFamily="Bold" color="primaryText">
              {replyTo.author.name || t('postCard.unknownUser')}
            </CommonTypography>
            {afterName}
          </CommonTypography>
          <RoundButton
            icon="close"
            label={t('comments.cancelReply')}
            size={28}
            color="secondaryContent"
            onPress={() => drafts.write({ replyTo: undefined })}
          />
        </View>
      )}
      {hasLostAnswered && !replyTo && (
        <View role="status" aria-live="polite" style={styles.lost}>
          <CommonTypography variant="small" color="secondaryContent">
            {t('comments.answeredGone')}
          </CommonTypography>
        </View>
      )}
      {(isComposerFocused || canSubmit || replyTo) && (
        <ScrollRow style={styles.emojiRow}>
          {EMOJI.map((emoji) => (
            <Pressable
              key={emoji}
              role="button"
              aria-label={t('comments.addEmoji', { emoji })}
              onPress={() => {
                drafts.write({ text: drafts.read().inField.text + emoji })
                input.current?.focus()
              }}
              style={styles.emoji}
            >
              <CommonTypography textStyle={styles.emojiText}>{emoji}</CommonTypography>
            </Pressable>
          ))}
        </ScrollRow>
      )}
      {unsent.length > 0 && (
        <UnsentDrafts drafts={unsent} isDisabled={submitting} onResume={drafts.resume} />
      )}
      <View style={styles.line}>
        <View style={styles.avatar}>
          <FeedAvatar
            image={resolveImageUrl(author.image)}
            name={author.name}
            size={32}
            backgroundColor={`${palette.primary}26`}
            textColor={palette.primary}
          />
        </View>
        <View style={[styles.field, { backgroundColor: palette.surface4 }]}>
          <GrowingInput
            ref={input}
            value={text}
            onChangeText={(changed) => drafts.write({ text: changed })}
            onFocus={() => setComposerFocused(true)}
            onBlur={() => setComposerFocused(false)}
            editable={!submitting}
            aria-label={t('comments.title')}
            placeholder={t(replyTo ? 'comments.addReply' : 'comments.add')}
            placeholderTextColor={palette.secondaryContent}
            selectionColor={palette.primary}
            autoCorrect={false}
            spellCheck={false}
            autoComplete="off"
            style={[getTypographyVariants('Regular', palette).regular, styles.input]}
          />
          {gif ? (
            <Pressable
              role="button"
              aria-label={t('comments.removeGif')}
              disabled={submitting}
              onPress={() => drafts.write({ gif: undefined })}
              style={styles.gif}
            >
              <Picture source={gif} style={styles.gifPicture} />
              <View style={styles.gifCross}>
                <Icon name="close" size={12} color="white" />
              </View>
            </Pressable>
          ) : (
            <Pressable
              role="button"
              aria-label={t('comments.gif')}
              disabled={submitting}
              onPress={() => {
                hideKeyboard()
                setGifPickerOpen(true)
              }}
              style={styles.gifButton}
            >
              <CommonTypography variant="small" fontFamily="Bold" color="secondaryContent">
                {t('comments.gifMark')}
              </CommonTypography>
            </Pressable>
          )}
        </View>
        <RoundButton
          icon="send"
          label={t('comments.send')}
          size={40}
          color={canSubmit || submitting ? 'on_primary' : 'secondaryContent'}
          background={canSubmit || submitting ? 'primary' : 'surface4'}
          busy={submitting}
          disabled={!canSubmit}
          onPress={() => void runUnlessBusy(send)}
          style={styles.send}
        />
      </View>
      <GifPickerModal
        visible={isGifPickerOpen}
        onClose={() => setGifPickerOpen(false)}
        onSelectGif={(chosen) => drafts.write({ gif: chosen })}
      />
    </View>
  )
}

/** A row that scrolls sideways. Taps on it keep the keyboard open. */
function ScrollRow({ style, children }: { style: ViewStyle; children: ReactNode }) {
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="always"
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={style}
    >
      {children}
    </ScrollView>
  )
}

interface UnsentProps {
  drafts: readonly Draft[]
  isDisabled: boolean
  onResume(draft: Draft): void
}

/** The unsent drafts besides the one in the field. A press moves a draft into the field. */
function UnsentDrafts({ drafts, isDisabled, onResume }: UnsentProps) {
  const { t } = useTranslation()
  return (
    <ScrollRow style={styles.unsentRow}>
      {drafts.map((draft, index) => (
        <SmallButton
          key={index}
          icon="alert-circle-outline"
          label={t('comments.unsent', {
            text: truncateWithEllipsis(draft.text, MAX_LABEL_LENGTH) || t('comments.gifMark'),
          })}
          disabled={isDisabled}
          onPress={() => onResume(draft)}
        />
      ))}
    </ScrollRow>
  )
}

const MAX_LABEL_LENGTH = 24

const styles = StyleSheet.create({
  bar: { borderTopWidth: 1, paddingVertical: 8, gap: 6 },
  banner: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  lost: { paddingHorizontal: 16 },
  grow: { flex: 1 },
  strip: { flexGrow: 0 },
  emojiRow: { paddingHorizontal: 10 },
  unsentRow: { gap: 8, paddingHorizontal: 12 },
  emoji: { alignItems: 'center', justifyContent: 'center', width: 42, height: 38 },
  emojiText: { fontSize: 22, lineHeight: 28 },
  line: { flexDirection: 'row', alignItems: 'flex-end', gap: 8, paddingHorizontal: 12 },
  avatar: { paddingBottom: 4 },
  field: { flex: 1, flexDirection: 'row', alignItems: 'flex-end', borderRadius: 20 },
  input: {
    flex: 1,
    minHeight: 40,
    maxHeight: 100,
    paddingVertical: 9,
    paddingLeft: 14,
    paddingRight: 4,
    textAlignVertical: 'center',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  gifButton: { alignItems: 'center', justifyContent: 'center', width: 44, height: 40 },
  gif: { padding: 4 },
  gifPicture: { width: 36, height: 32, borderRadius: 8 },
  gifCross: {
    position: 'absolute',
    top: 0,
    right: 0,
    padding: 2,
    borderRadius: 9,
    backgroundColor: 'rgba(0, 0, 0, 0.7)',
  },
  // Not faded while disabled: its colours show that already.
  send: { opacity: 1 },
})
