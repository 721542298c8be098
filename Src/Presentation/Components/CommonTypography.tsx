import { type StyleProp, Text, type TextProps, type TextStyle } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import {
  type FontFamily,
  getTypographyVariants,
  type TypographyVariant,
} from '@/Presentation/Theme/typography'

export interface CommonTypographyProps extends TextProps {
  variant?: TypographyVariant
  fontFamily?: FontFamily
  textStyle?: StyleProp<TextStyle>
}

/** Every text of the app: as cheap as the bare text view, since lists hold hundreds of them. */
export function CommonTypography({
  variant = 'regular',
  fontFamily = 'Regular',
  textStyle,
  style,
  ...rest
}: CommonTypographyProps) {
  // The compiler's memory costs more at each mount than it saves: a third of the time of a text.
  'use no memo'
  const own = getTypographyVariants(fontFamily, useDravikTheme())[variant]
  return <Text {...rest} style={textStyle || style ? [own, textStyle, style] : own} />
}
