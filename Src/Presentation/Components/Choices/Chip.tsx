import {
  type LayoutChangeEvent,
  Pressable,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from 'react-native'
import { useToneColour } from '@/Presentation/Components/Cards/Badge'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface ChipProps {
  /** `radio`: one of several; `checkbox`: any number of them; `button`: an action. */
  role: 'radio' | 'checkbox' | 'button'
  text: string
  /** For screen readers: what a press does, if `text` does not say it. */
  label?: string
  icon?: IconName
  isChosen?: boolean
  /** For a choice that is less important than the rest of the screen. */
  isSmall?: boolean
  disabled?: boolean
  style?: StyleProp<ViewStyle>
  onPress(): void
  onLayout?(event: LayoutChangeEvent): void
}

/** A rounded button with a short text. If a press deselects it, it shows a cross at the end. */
export function Chip(props: ChipProps) {
  const { role, text, label = text, icon, isChosen = false, isSmall = false } = props
  const palette = useDravikTheme()
  const chosenColour = useToneColour('brand')
  const colour = isChosen ? chosenColour : palette.text1
  const iconSize = isSmall ? 14 : 18
  return (
    <Pressable
      role={role}
      aria-checked={role === 'button' ? undefined : isChosen}
      accessibilityLabel={label}
      hitSlop={{ top: 6, bottom: 6 }}
      disabled={props.disabled}
      onPress={props.onPress}
      onLayout={props.onLayout}
      style={({ pressed }) => [
        styles.chip,
        isSmall && styles.small,
        { borderColor: isChosen ? palette.primary : palette.line },
        isChosen && { backgroundColor: `${palette.primary}14` },
        props.style,
        (pressed || props.disabled) && styles.faint,
      ]}
    >
      {icon && <Icon name={icon} size={iconSize} color={colour} />}
      <CommonTypography
        variant={isSmall ? 'small' : 'semiRegular'}
        fontFamily="Medium"
        textStyle={{ color: colour }}
      >
        {text}
      </CommonTypography>
      {isChosen && role !== 'radio' && <Icon name="close" size={16} color={colour} />}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minWidth: 52,
    minHeight: 40,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: 20,
  },
  small: { gap: 4, minHeight: 32, paddingHorizontal: 10, borderRadius: 16 },
  faint: { opacity: 0.6 },
})
