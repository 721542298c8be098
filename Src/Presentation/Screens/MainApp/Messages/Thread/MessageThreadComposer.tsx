import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { GrowingInput } from '@/Platform/touch/GrowingInput'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { saveDraft, useDraft } from '@/Presentation/Messages/drafts'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { getTypographyVariants } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'

interface MessageThreadComposerProps {
  conversationId: string
  hint: string
  disabled: boolean
  onSendText(text: string): void
  onOpenImage(): void
  onOpenGif(): void
}

/** The input bar for messages. An unsent text is kept as a draft. */
export function MessageThreadComposer(props: MessageThreadComposerProps) {
  const { conversationId, hint, disabled, onSendText, onOpenImage, onOpenGif } = props
  const palette = useDravikTheme()
  const { bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const text = useDraft(conversationId)
  const hasText = text.trim() !== ''

  const changeText = (next: string) => saveDraft(conversationId, next)
  const send = () => {
    const message = text.trim()
    if (!message || disabled) return
    onSendText(message)
    changeText('')
  }

  return (
    <View
      style={[
        styles.bar,
        {
          paddingBottom: bottom + 8,
          backgroundColor: surfaceColour(palette),
          borderColor: palette.base_300,
        },
      ]}
    >
      <View style={[styles.field, { backgroundColor: palette.surface4 }]}>
        <RoundButton
          icon="add"
          label={t('messages.photo')}
          size={42}
          color="primary"
          disabled={disabled}
          onPress={onOpenImage}
        />
        <GrowingInput
          value={text}
          onChangeText={changeText}
          editable={!disabled}
          aria-label={t('messages.write')}
          placeholder={hint}
          placeholderTextColor={palette.secondaryContent}
          selectionColor={palette.primary}
          style={[getTypographyVariants('Regular', palette).regular, styles.input]}
        />
        <Pressable
          role="button"
          disabled={disabled}
          onPress={onOpenGif}
          style={({ pressed }) => [styles.gif, (pressed || disabled) && styles.faint]}
        >
          <CommonTypography variant="small" fontFamily="Bold" color="secondaryContent">
            {t('messages.gif')}
          </CommonTypography>
        </Pressable>
      </View>
      <RoundButton
        icon="send"
        label={t('messages.send')}
        size={42}
        color="on_primary"
        background="primary"
        disabled={disabled || !hasText}
        onPress={send}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 8,
    paddingHorizontal: 10,
    paddingTop: 8,
    borderTopWidth: 1,
  },
  field: { flex: 1, flexDirection: 'row', alignItems: 'flex-end', borderRadius: 21 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 42,
    maxHeight: 120,
    paddingVertical: 10,
    paddingHorizontal: 2,
    textAlignVertical: 'center',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  gif: {
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: 44,
    height: 42,
    paddingHorizontal: 8,
  },
  faint: { opacity: 0.5 },
})
