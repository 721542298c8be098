import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Sheet } from '@/Platform/dialogs/Sheet'
import { GrowingInput } from '@/Platform/touch/GrowingInput'
import { hideKeyboard } from '@/Platform/touch/keyboard'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { RoundButton } from '@/Presentation/Components/RoundButton'
import { SheetRow, SheetTitle, stopFor } from '@/Presentation/Components/SheetRow'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { getTypographyVariants } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { draftOf, keepDraft } from './drafts'

interface MessageThreadComposerProps {
  conversationId: string
  hint: string
  disabled: boolean
  /** Nobody has answered yet: the hint needs the room of the attachments, which come later. */
  isFirst: boolean
  onSendText(text: string): void
  onOpenImage(): void
  onOpenGif(): void
}

/** Where messages are written. What was not sent yet is still there when the person comes back. */
export function MessageThreadComposer(props: MessageThreadComposerProps) {
  const { conversationId, hint, disabled, isFirst, onSendText, onOpenImage, onOpenGif } = props
  const palette = useDravikTheme()
  const { bottom } = useSafeAreaInsets()
  const { RHeight } = useResponsiveSize()
  const { t } = useTranslation()
  const [text, setText] = useState(() => draftOf(conversationId))
  const [isOpen, setOpen] = useState(!isFirst)
  const [isSheetOpen, setSheetOpen] = useState(false)
  const hasText = text.trim() !== ''
  const showsActions = !hasText && isOpen

  const write = (next: string) => {
    // Emptying the field brings the actions back.
    if (next.trim() === '') setOpen(!isFirst)
    setText(next)
    keepDraft(conversationId, next)
  }
  const send = () => {
    const message = text.trim()
    if (!message || disabled) return
    onSendText(message)
    write('')
  }
  const handleToggleActions = () => {
    if (!hasText) return setOpen(!isOpen)
    hideKeyboard()
    setSheetOpen(true)
  }
  const actions = [
    { icon: 'image-outline', label: t('messages.photo'), run: onOpenImage },
    { icon: 'gift-outline', label: t('messages.gif'), run: onOpenGif },
  ] as const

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
      <Pressable
        role="button"
        aria-label={t('messages.attach')}
        aria-expanded={showsActions || isSheetOpen}
        disabled={disabled}
        hitSlop={4}
        onPress={handleToggleActions}
        style={[styles.toggle, { backgroundColor: `${palette.primary}16` }, disabled && styles.off]}
      >
        <Icon name="add" size={22} color={palette.primary} style={showsActions && styles.turned} />
      </Pressable>
      {showsActions &&
        actions.map(({ icon, label, run }) => (
          <RoundButton
            key={icon}
            icon={icon}
            label={label}
            size={36}
            color="primary"
            disabled={disabled}
            onPress={run}
            style={styles.action}
          />
        ))}
      <View style={[styles.field, { backgroundColor: palette.surface4 }]}>
        <GrowingInput
          value={text}
          onChangeText={write}
          editable={!disabled}
          aria-label={t('messages.write')}
          placeholder={hint}
          placeholderTextColor={palette.secondaryContent}
          selectionColor={palette.primary}
          style={[getTypographyVariants('Regular', palette).regular, styles.input]}
        />
      </View>
      <RoundButton
        icon="send"
        label={t('messages.send')}
        size={42}
        color="on_primary"
        ground="primary"
        disabled={disabled || !hasText}
        onPress={send}
      />
      <Sheet
        visible={isSheetOpen}
        onClose={() => setSheetOpen(false)}
        stops={[stopFor(2, RHeight, 80)]}
        testID="attachments"
      >
        <SheetTitle title={t('messages.moreActions')} />
        <CommonTypography variant="small" color="secondaryContent" textStyle={styles.note}>
          {t('messages.moreActionsHint')}
        </CommonTypography>
        {actions.map(({ icon, label, run }) => (
          <SheetRow
            key={icon}
            icon={icon}
            label={label}
            onPress={() => {
              setSheetOpen(false)
              run()
            }}
          />
        ))}
      </Sheet>
    </View>
  )
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 6,
    paddingHorizontal: 10,
    paddingTop: 8,
    borderTopWidth: 1,
  },
  toggle: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 38,
    height: 38,
    marginBottom: 2,
    borderRadius: 19,
  },
  turned: { transform: [{ rotate: '45deg' }] },
  off: { opacity: 0.5 },
  action: { marginBottom: 3 },
  field: { flex: 1, borderRadius: 21 },
  input: {
    minHeight: 42,
    maxHeight: 120,
    paddingVertical: 10,
    paddingHorizontal: 16,
    textAlignVertical: 'center',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  note: { paddingHorizontal: 20, paddingBottom: 8 },
})
