import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'
import { Modal, Pressable, StyleSheet, Text, View } from 'react-native'
import type { AlertButton } from './alert.types'
import { alertQueue, type ShownAlert } from './alertQueue'
import { onBack } from './back'
import { usePlatformLook } from './look'

export type { AlertButton } from './alert.types'

let shown: ShownAlert | null = null
const listeners = new Set<() => void>()

export const { showAlert, askToConfirm } = alertQueue((alert) => {
  shown = alert
  for (const listener of listeners) listener()
})

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

export function AlertHost() {
  const alert = useSyncExternalStore(subscribe, () => shown)
  return alert && <Dialog alert={alert} />
}

function Dialog({ alert }: { alert: ShownAlert }) {
  const { title, message, buttons, backButton, press } = alert
  const { colours, fonts } = usePlatformLook()
  const back = () => {
    if (backButton) press(backButton)
  }
  const backPressed = useEffectEvent(() => {
    back()
    return true
  })
  useEffect(() => onBack(() => backPressed()), [])
  return (
    <Modal transparent animationType="fade" visible>
      <View style={styles.room}>
        <Pressable
          aria-hidden
          tabIndex={-1}
          onPress={back}
          style={[StyleSheet.absoluteFill, { backgroundColor: colours.backdrop }]}
        />
        <View
          role="alertdialog"
          aria-label={title}
          style={[styles.card, { backgroundColor: colours.card }]}
        >
          {!!title && (
            <Text
              role="heading"
              style={[styles.title, { color: colours.text, fontFamily: fonts.bold }]}
            >
              {title}
            </Text>
          )}
          {!!message && (
            <Text style={[styles.message, { color: colours.faintText, fontFamily: fonts.regular }]}>
              {message}
            </Text>
          )}
          <View style={[styles.buttons, buttons.length > 2 && styles.stacked]}>
            {buttons.map((button, index) => (
              <DialogButton key={index} button={button} onPress={() => press(button)} />
            ))}
          </View>
        </View>
      </View>
    </Modal>
  )
}

function DialogButton({ button, onPress }: { button: AlertButton; onPress: () => void }) {
  const { colours, fonts } = usePlatformLook()
  const [lit, setLit] = useState(false)
  const colour = {
    default: colours.accent,
    cancel: colours.faintText,
    destructive: colours.danger,
  }[button.style ?? 'default']
  return (
    <Pressable
      role="button"
      onPress={onPress}
      onHoverIn={() => setLit(true)}
      onHoverOut={() => setLit(false)}
      style={({ pressed }) => [
        styles.button,
        (lit || pressed) && { backgroundColor: colours.line },
      ]}
    >
      <Text style={[styles.buttonText, { color: colour, fontFamily: fonts.medium }]}>
        {button.text}
      </Text>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  room: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32 },
  card: {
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
})
