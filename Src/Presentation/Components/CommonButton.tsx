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
import { dLightTheme } from '@/Presentation/Theme/palettes'
import { type ResponsiveSize, useResponsiveSize } from '@/Presentation/Theme/sizes'
import { CommonTypography, type CommonTypographyProps } from './CommonTypography'

export type ButtonVariant = 'primary' | 'primarySmall' | 'outline' | 'badge'
type Rounded = 'pill' | 'round' | 'none'

export interface CommonButtonProps extends Omit<TouchableOpacityProps, 'style' | 'children'> {
  label: string
  variant?: ButtonVariant
  rounded?: Rounded
  leftIcon?: ReactNode
  rightIcon?: ReactNode
  /** Shows a spinner. Presses still come through: pass `disabled` as well. */
  loading?: boolean
  buttonStyle?: StyleProp<ViewStyle>
  labelStyle?: StyleProp<TextStyle>
  labelProps?: Partial<CommonTypographyProps>
}

const pink = dLightTheme.primary
const lilac = '#B396FF'

export function getCommonButtonVariants(
  rs: ResponsiveSize['OrientationRS'],
  rounded: Rounded,
): Record<ButtonVariant, ViewStyle> {
  const row: ViewStyle = { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' }
  const corner = (pill: number) => ({ pill: rs(pill), round: rs(20), none: 0 })[rounded]
  const large = { ...row, paddingVertical: rs(16), borderRadius: corner(250) }
  const small = { ...row, backgroundColor: lilac, borderRadius: corner(135) }
  return {
    primary: { ...large, backgroundColor: pink },
    outline: { ...large, backgroundColor: 'transparent', borderWidth: 1, borderColor: pink },
    primarySmall: { ...small, paddingVertical: rs(20), paddingHorizontal: rs(80) },
    badge: { ...small, paddingVertical: rs(15), paddingHorizontal: rs(20) },
  }
}

export function CommonButton({
  label,
  variant = 'primary',
  rounded = 'pill',
  leftIcon,
  rightIcon,
  loading = false,
  buttonStyle,
  labelStyle,
  labelProps,
  ...rest
}: CommonButtonProps) {
  const { OrientationRS } = useResponsiveSize()
  const gap = OrientationRS(20)
  // The content keeps its place under the spinner, so the button keeps its size.
  const hidden = loading && { opacity: 0 }
  const own = getCommonButtonVariants(OrientationRS, rounded)[variant]
  return (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ busy: loading }}
      {...rest}
      style={[own, buttonStyle]}
    >
      {leftIcon ? <View style={[{ marginRight: gap }, hidden]}>{leftIcon}</View> : null}
      <CommonTypography
        variant="subHeading3"
        {...labelProps}
        textStyle={[{ color: 'white' }, labelStyle, labelProps?.textStyle]}
        style={[labelProps?.style, hidden]}
      >
        {label}
      </CommonTypography>
      {rightIcon ? <View style={[{ marginLeft: gap }, hidden]}>{rightIcon}</View> : null}
      {loading && (
        <ActivityIndicator
          size={OrientationRS(24)}
          color={variant === 'outline' ? pink : 'white'}
          style={StyleSheet.absoluteFill}
        />
      )}
    </TouchableOpacity>
  )
}
