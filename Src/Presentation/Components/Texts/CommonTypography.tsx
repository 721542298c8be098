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
  /** The name of a colour of the palette; the main text colour when absent. */
  color?: PaletteColour
  textStyle?: StyleProp<TextStyle>
}

/** More than fits into a line, so that the end is still cut where the line ends. */
const LONGEST_LINE = 250

/** Every text of the app: as cheap as the bare text view, since lists hold hundreds of them. */
export function CommonTypography({
  variant = 'regular',
  fontFamily = 'Regular',
  color,
  textStyle,
  style,
  children,
  ...rest
}: CommonTypographyProps) {
  // The compiler's memory costs more at each mount than it saves: a third of the time of a text.
  'use no memo'
  const palette = useDravikTheme()
  const own = getTypographyVariants(fontFamily, palette)[variant]
  const tint = color && { color: palette[color] }
  const lines = rest.numberOfLines
  return (
    <Text {...rest} style={tint || textStyle || style ? [own, tint, textStyle, style] : own}>
      {lines && typeof children === 'string' ? shortText(children, lines * LONGEST_LINE) : children}
    </Text>
  )
}
