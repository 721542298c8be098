import { type StyleProp, Text, type TextProps, type TextStyle } from 'react-native'
import { truncateWithEllipsis } from '@/Core/shortText'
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
const MAX_LINE_LENGTH = 250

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
  const colourStyle = color && { color: palette[color] }
  const maxLines = rest.numberOfLines
  return (
    <Text
      {...rest}
      style={colourStyle || textStyle || style ? [base, colourStyle, textStyle, style] : base}
    >
      {maxLines && typeof children === 'string'
        ? truncateWithEllipsis(children, maxLines * MAX_LINE_LENGTH)
        : children}
    </Text>
  )
}
