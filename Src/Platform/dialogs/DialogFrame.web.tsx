import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { Modal, Pressable, StyleSheet, Text, View } from 'react-native'
import { usePlatformTheme } from '../look/look'
import { onBack } from '../touch/back'
import { useJustAppeared } from '../touch/secondPress'

interface DialogFrameProps {
  role: 'alertdialog' | 'dialog'
  title?: string
  message?: string
  /** Called for Escape and for a press outside the dialog. */
  onBack(): void
  buttons: ReactNode
  stackedButtons?: boolean
  children?: ReactNode
}

/** The card around a dialog in the browser. On a phone Android draws its dialogs itself. */
export function DialogFrame(props: DialogFrameProps) {
  const { role, title, message, buttons, stackedButtons, children } = props
  const { colours, fonts } = usePlatformTheme()
  const [hasJustAppeared] = useJustAppeared(true)
  const onBackPress = useEffectEvent(() => {
    props.onBack()
    return true
  })
  useEffect(() => onBack(() => onBackPress()), [])
  return (
    <Modal transparent animationType="fade" visible>
      <View style={[styles.container, hasJustAppeared && styles.ignoresPresses]}>
        <View
          role={role}
          // Focusable, so that `Modal` focuses the card and not the first button: if the dialog
          // opens while the person is typing, Enter must not press a button.
          tabIndex={-1}
          aria-label={title}
          style={[styles.card, { backgroundColor: colours.card }]}
        >
          {!!title && (
            <Text role="heading" style={[styles.title, fonts.bold, { color: colours.text }]}>
              {title}
            </Text>
          )}
          {!!message && (
            <Text style={[styles.message, fonts.regular, { color: colours.faintText }]}>
              {message}
            </Text>
          )}
          {children}
          <View style={[styles.buttons, stackedButtons && styles.stacked]}>{buttons}</View>
        </View>
        <Pressable
          aria-hidden
          tabIndex={-1}
          onPress={props.onBack}
          style={[StyleSheet.absoluteFill, { backgroundColor: colours.backdrop }]}
        />
      </View>
    </Modal>
  )
}

interface DialogButtonProps {
  text: string
  style?: 'default' | 'cancel' | 'destructive'
  disabled?: boolean
  onPress(): void
}

export function DialogButton({ text, style = 'default', disabled, onPress }: DialogButtonProps) {
  const { colours, fonts } = usePlatformTheme()
  const [isHovered, setHovered] = useState(false)
  const colour = {
    default: colours.accent,
    cancel: colours.faintText,
    destructive: colours.danger,
  }[style]
  return (
    <Pressable
      role="button"
      disabled={disabled}
      onPress={onPress}
      onHoverIn={() => setHovered(true)}
      onHoverOut={() => setHovered(false)}
      style={({ pressed }) => [
        styles.button,
        (isHovered || pressed) && { backgroundColor: colours.line },
        disabled && styles.disabled,
      ]}
    >
      <Text style={[styles.buttonText, fonts.medium, { color: colour }]}>{text}</Text>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  container: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32 },
  /** Presses have no effect, neither on the dialog nor on the screen below. */
  ignoresPresses: { pointerEvents: 'box-only' },
  card: {
    zIndex: 1,
    outlineStyle: 'solid',
    outlineWidth: 0,
    width: '100%',
    maxWidth: 340,
    borderRadius: 24,
    paddingTop: 24,
    paddingHorizontal: 24,
    paddingBottom: 16,
    boxShadow: '0 16px 48px rgba(0, 0, 0, 0.28)',
  },
  title: { fontSize: 19, lineHeight: 26, fontWeight: '700', marginBottom: 8 },
  message: { fontSize: 15, lineHeight: 22 },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    gap: 4,
    marginTop: 20,
    marginRight: -8,
  },
  stacked: { flexDirection: 'column', flexWrap: 'nowrap', alignItems: 'flex-end' },
  button: { borderRadius: 12, paddingVertical: 10, paddingHorizontal: 14 },
  buttonText: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  disabled: { opacity: 0.4 },
})
