import { useRef } from 'react'
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { LineBelow } from '@/Presentation/Components/Texts/LineBelow'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface SmallButtonProps {
  label: string
  /** A second, smaller line below the label. */
  hint?: string
  icon?: IconName
  /** The suggested action: in the brand colour instead of grey. */
  isMain?: boolean
  /** Outlined instead of filled, for lists with buttons in every row. */
  isOutline?: boolean
  /** A destructive action: red text. */
  isDangerous?: boolean
  /** The action is in progress: the button is dimmed and ignores presses. */
  isBusy?: boolean
  disabled?: boolean
  onPress(): void
  style?: StyleProp<ViewStyle>
}

/** A small button, such as those next to a person's name. */
export function SmallButton(props: SmallButtonProps) {
  const {
    label,
    hint,
    icon,
    isMain = false,
    isOutline = false,
    isDangerous,
    isBusy = false,
    disabled = false,
    onPress,
    style,
  } = props
  const palette = useDravikTheme()
  /**
   * The label when the finger came down. An update can change the button's action before the finger
   * lifts; such a press is ignored.
   */
  const pressedLabel = useRef<string>(undefined)
  const press = () => {
    const isSameLabel = (pressedLabel.current ?? label) === label
    pressedLabel.current = undefined
    if (isSameLabel) onPress()
  }
  const isFilled = isMain && !isOutline
  const isGrey = isFilled && disabled && !isBusy
  const textColour = isMain ? 'primaryText' : isDangerous ? 'errorText' : 'primaryContent'
  const [background, colour] = isGrey
    ? [`${palette.secondaryContent}29`, palette.secondaryContent]
    : isFilled
      ? [palette.primary, palette.on_primary]
      : [isOutline ? 'transparent' : palette.base_400, palette[textColour]]
  return (
    <Pressable
      role="button"
      accessibilityLabel={joinTexts(label, hint)}
      aria-busy={isBusy}
      disabled={isBusy || disabled}
      onPressIn={() => {
        pressedLabel.current = label
      }}
      onPress={press}
      hitSlop={4}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: background, borderColor: isOutline ? palette.line : background },
        (pressed || isBusy) && styles.pressed,
        disabled && !isGrey && styles.disabled,
        style,
      ]}
    >
      {icon && <Icon name={icon} size={18} color={colour} />}
      <CommonTypography
        variant="semiRegular"
        fontFamily="Medium"
        numberOfLines={hint ? 2 : 1}
        textStyle={[styles.label, { color: colour }]}
      >
        {label}
        <LineBelow text={hint} />
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: 36,
    paddingVertical: 3,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: 10,
  },
  label: { flexShrink: 1, textAlign: 'center' },
  pressed: { opacity: 0.6 },
  disabled: { opacity: 0.45 },
})
