import { Pressable, StyleSheet, Text, View } from 'react-native'
import Animated, { FadeInUp, FadeOutUp } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { usePlatformTheme } from '../look/look'
import type { Toast } from './toast.types'

// In a file of its own, so that the code for animations does not run while the app starts.
export function ToastCard({ toast, onDismiss }: { toast: Toast; onDismiss(): void }) {
  const { title, message, preset, colour, onPress } = toast
  const { colours, fonts } = usePlatformTheme()
  const { top } = useSafeAreaInsets()
  const tint = colour ?? (preset === 'error' ? colours.danger : colours.success)
  return (
    <View style={[styles.container, { top: top + 12 }]}>
      <Animated.View
        role="status"
        aria-live="polite"
        entering={FadeInUp.duration(180)}
        exiting={FadeOutUp.duration(150)}
        style={[styles.frame, !onPress && styles.ignoresPresses]}
      >
        <Pressable
          role={onPress && 'button'}
          onPress={() => {
            onDismiss()
            onPress?.()
          }}
          style={[styles.card, { backgroundColor: colours.card, borderColor: colours.line }]}
        >
          {preset && (
            <View aria-hidden style={[styles.badge, { backgroundColor: tint }]}>
              <Text style={[styles.badgeText, { color: colours.card }]}>
                {preset === 'done' ? '✓' : '!'}
              </Text>
            </View>
          )}
          <View style={styles.texts}>
            <Text style={[styles.title, fonts.medium, { color: colour ?? colours.text }]}>
              {title}
            </Text>
            {!!message && (
              <Text style={[styles.message, fonts.regular, { color: colours.faintText }]}>
                {message}
              </Text>
            )}
          </View>
        </Pressable>
      </Animated.View>
    </View>
  )
}

const styles = StyleSheet.create({
  container: {
    position: 'absolute',
    left: 16,
    right: 16,
    alignItems: 'center',
    zIndex: 10,
    pointerEvents: 'box-none',
  },
  frame: { maxWidth: '100%' },
  ignoresPresses: { pointerEvents: 'none' },
  card: {
    maxWidth: 420,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderRadius: 16,
    borderWidth: StyleSheet.hairlineWidth,
    boxShadow: '0 6px 24px rgba(0, 0, 0, 0.18)',
  },
  badge: {
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  badgeText: { fontSize: 14, lineHeight: 18, fontWeight: '700' },
  texts: { flexShrink: 1, gap: 2 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  message: { fontSize: 13, lineHeight: 18 },
})
