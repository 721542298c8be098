import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from 'react-native'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import type { PaletteColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface RoundButtonProps {
  icon: IconName
  /** For screen readers. */
  label: string
  onPress(): void
  /** Diameter of the circle. On a phone the touch target is at least 44. */
  size?: number
  color?: PaletteColour
  /** Background colour of the circle; by default none. */
  background?: PaletteColour
  busy?: boolean
  disabled?: boolean
  style?: StyleProp<ViewStyle>
}

/** The small round button with an icon: back, close, search, send and the like. */
export function RoundButton({
  icon,
  label,
  onPress,
  size = 44,
  color = 'primaryContent',
  background,
  busy = false,
  disabled = busy,
  style,
}: RoundButtonProps) {
  const palette = useDravikTheme()
  const circle = { width: size, height: size, borderRadius: size / 2 }
  return (
    <Pressable
      role="button"
      accessibilityLabel={label}
      aria-busy={busy}
      disabled={disabled}
      hitSlop={Math.max(0, (44 - size) / 2)}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        circle,
        background && { backgroundColor: palette[background] },
        (pressed || (disabled && !busy)) && styles.faint,
        style,
      ]}
    >
      {busy ? (
        <ActivityIndicator size={size * 0.45} color={palette[color]} />
      ) : (
        <Icon
          name={icon}
          size={Math.round(size * (background ? 0.5 : 0.55))}
          color={palette[color]}
        />
      )}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center' },
  faint: { opacity: 0.5 },
})
