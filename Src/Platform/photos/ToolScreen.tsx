import type { ReactNode } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { usePlatformTheme } from '../look/look'
import { FullScreen } from './FullScreen'

interface ToolScreenProps {
  title: string
  /** Label of the button that confirms. Default: "Done". */
  done?: string
  /** The result is being made: "Cancel" and "Done" do nothing, and a spinner is shown. */
  busy: boolean
  onCancel(): void
  onDone(): void
  /** Shown between the two buttons at the bottom. */
  middle?: ReactNode
  testID: string
  children: ReactNode
}

/** The title and buttons around a tool that edits a photo or a video. */
export function ToolScreen(props: ToolScreenProps) {
  const { title, done, busy, onCancel, onDone, middle, testID, children } = props
  const { colours, fonts, words } = usePlatformTheme()
  const insets = useSafeAreaInsets()
  const cancel = () => {
    if (!busy) onCancel()
  }
  return (
    <FullScreen visible onBack={cancel} testID={testID}>
      <View style={[styles.screen, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
        <Text
          role="heading"
          numberOfLines={1}
          style={[styles.title, fonts.medium, { color: colours.text }]}
        >
          {title}
        </Text>
        {children}
        <View style={styles.bar}>
          <ToolButton text={words.cancel} onPress={cancel} />
          {middle}
          <Pressable
            role="button"
            aria-busy={busy}
            onPress={() => {
              if (!busy) onDone()
            }}
            style={({ pressed }) => [
              styles.button,
              { backgroundColor: colours.accent },
              pressed && styles.pressed,
            ]}
          >
            <Text
              style={[
                styles.label,
                fonts.medium,
                { color: colours.onAccent },
                busy && styles.hidden,
              ]}
            >
              {done ?? words.done}
            </Text>
            {busy && <ActivityIndicator color={colours.onAccent} style={StyleSheet.absoluteFill} />}
          </Pressable>
        </View>
      </View>
    </FullScreen>
  )
}

export function ToolButton({ text, onPress }: { text: string; onPress(): void }) {
  const { colours, fonts } = usePlatformTheme()
  return (
    <Pressable role="button" onPress={onPress} style={styles.button}>
      <Text style={[styles.label, fonts.medium, { color: colours.text }]}>{text}</Text>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  title: { fontSize: 17, lineHeight: 24, textAlign: 'center', padding: 16 },
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingVertical: 12,
    paddingHorizontal: 12,
  },
  button: {
    minWidth: 72,
    height: 48,
    borderRadius: 24,
    paddingHorizontal: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.8 },
  label: { fontSize: 16, lineHeight: 24 },
  hidden: { opacity: 0 },
})
