import { type StyleProp, Text, type TextProps, type TextStyle } from 'react-native'
import { shortText } from '@/Core/shortText'
import type { PaletteColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import {
  type FontFamily,
  getTypographyVariants,
  type TypographyVariant,
} from '@/Presentation/Theme/typography'

export interface CommonTypographyProps extends TextProps {
  variant?: TypographyVariant
  fontFamily?: FontFamily
  /** Name of a palette colour; by default the main text colour. */
  color?: PaletteColour
  textStyle?: StyleProp<TextStyle>
}

/**
 * Texts with `numberOfLines` are cut to this many characters per line, more than a line shows: the
 * rest would only slow down the layout.
 */
const MAX_LINE = 250

/**
 * Renders most texts of the app. Keep it as cheap as a plain `Text`: lists have hundreds of them.
 */
export function CommonTypography({
  variant = 'regular',
  fontFamily = 'Regular',
  color,
  textStyle,
  style,
  children,
  ...rest
}: CommonTypographyProps) {
  // No React Compiler: its memoisation takes a third of a text's mount time, more than it saves.
  'use no memo'
  const palette = useDravikTheme()
  const base = getTypographyVariants(fontFamily, palette)[variant]
  const tint = color && { color: palette[color] }
  const lines = rest.numberOfLines
  return (
    <Text {...rest} style={tint || textStyle || style ? [base, tint, textStyle, style] : base}>
      {lines && typeof children === 'string' ? shortText(children, lines * MAX_LINE) : children}
    </Text>
  )
}
