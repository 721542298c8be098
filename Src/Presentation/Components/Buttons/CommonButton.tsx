import type { ReactNode } from 'react'
import {
  ActivityIndicator,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  TouchableOpacity,
  type TouchableOpacityProps,
  View,
  type ViewStyle,
} from 'react-native'
import {
  CommonTypography,
  type CommonTypographyProps,
} from '@/Presentation/Components/Texts/CommonTypography'
import type { ThemePalette } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'

/**
 * Use at most one filled button (`primary` or `danger`) per screen, for its main action. `glass`:
 * on top of videos and photos. `plain`: "Cancel" or "Later", below other buttons.
 */
type ButtonVariant = 'primary' | 'danger' | 'outline' | 'glass' | 'plain'

export interface CommonButtonProps extends Omit<TouchableOpacityProps, 'style' | 'children'> {
  label: string
  variant?: ButtonVariant
  /** For headers, or next to other content. */
  isSmall?: boolean
  leftIcon?: ReactNode
  rightIcon?: ReactNode
  /** Shows a spinner and takes no presses. */
  loading?: boolean
  buttonStyle?: StyleProp<ViewStyle>
  labelStyle?: StyleProp<TextStyle>
  labelProps?: Partial<CommonTypographyProps>
}

const variantStyles = (palette: ThemePalette): Record<ButtonVariant, [ViewStyle, ink: string]> => ({
  primary: [{ backgroundColor: palette.primary }, palette.on_primary],
  outline: [{ borderWidth: 1, borderColor: palette.line }, palette.text1],
  danger: [{ backgroundColor: '#D32F2F' }, palette.on_error],
  glass: [
    {
      borderWidth: 1,
      borderColor: 'rgba(255, 255, 255, 0.6)',
      backgroundColor: 'rgba(0, 0, 0, 0.35)',
    },
    palette.on_primary,
  ],
  plain: [{}, palette.secondaryContent],
})

export function CommonButton({
  label,
  variant = 'primary',
  isSmall = false,
  leftIcon,
  rightIcon,
  loading = false,
  disabled = false,
  buttonStyle,
  labelStyle,
  labelProps,
  ...rest
}: CommonButtonProps) {
  const palette = useDravikTheme()
  const isInactive = disabled && !loading
  const isGrey = isInactive && variant === 'primary'
  const [boxStyle, textColour] = isGrey
    ? [{ backgroundColor: `${palette.secondaryContent}29` }, palette.secondaryContent]
    : variantStyles(palette)[variant]
  // Hide the content under the spinner instead of removing it, so that the button keeps its size.
  const hidden = loading && styles.hidden
  return (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ busy: loading }}
      {...rest}
      disabled={loading || disabled}
      style={[
        styles.button,
        boxStyle,
        isSmall && styles.small,
        isInactive && !isGrey && styles.faint,
        buttonStyle,
      ]}
    >
      {leftIcon && <View style={hidden}>{leftIcon}</View>}
      <CommonTypography
        variant={isSmall ? 'semiRegular' : 'regular'}
        fontFamily="Bold"
        {...labelProps}
        textStyle={[styles.label, { color: textColour }, labelStyle, labelProps?.textStyle]}
        style={[labelProps?.style, hidden]}
      >
        {label}
      </CommonTypography>
      {rightIcon && <View style={hidden}>{rightIcon}</View>}
      {loading && (
        <ActivityIndicator size={24} color={textColour} style={StyleSheet.absoluteFill} />
      )}
    </TouchableOpacity>
  )
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 48,
    paddingHorizontal: 20,
    paddingVertical: 6,
    borderRadius: 24,
  },
  small: { minHeight: 40, paddingHorizontal: 18 },
  label: { flexShrink: 1, textAlign: 'center' },
  hidden: { opacity: 0 },
  faint: { opacity: 0.5 },
})
