import { StyleSheet, type TextStyle } from 'react-native'
import { fontFamily } from '@/Platform/look/fonts'
import type { ThemePalette } from './palettes'

/** The font weights that are packaged with the app. */
export type FontFamily = 'Light' | 'Regular' | 'Medium' | 'SemiBold' | 'Bold'

/** For Bengali: the packaged fonts lack its letters, and the phone's own font needs a weight. */
const weights = {
  Light: '300',
  Regular: '400',
  Medium: '500',
  SemiBold: '600',
  Bold: '700',
} as const

export const fontStyle = (family: FontFamily) => ({
  fontFamily: fontFamily(`Roboto-${family}`),
  fontWeight: weights[family],
})

const fontSizes = {
  heading1: 32,
  heading2: 28,
  heading3: 24,
  subHeading1: 22,
  subHeading2: 22,
  subHeading3: 18,
  medium: 18,
  regular: 16,
  semiRegular: 14,
  body2: 14,
  small: 12,
  extraSmall: 10,
  ultraSmall: 8,
}

export type TypographyVariant = keyof typeof fontSizes

type TextStyles = Record<TypographyVariant, TextStyle>

const cachedStyles: Record<'light' | 'dark', Partial<Record<FontFamily, TextStyles>>> = {
  light: {},
  dark: {},
}

/** The text styles for a font weight and theme: created once and shared by all texts. */
export function getTypographyVariants(family: FontFamily, palette: ThemePalette): TextStyles {
  const themeStyles = cachedStyles[palette.dark ? 'dark' : 'light']
  themeStyles[family] ??= StyleSheet.create(
    Object.fromEntries(
      Object.entries(fontSizes).map(([variant, fontSize]) => [
        variant,
        {
          color: palette.primaryContent,
          fontSize,
          ...fontStyle(family),
        },
      ]),
    ) as TextStyles,
  )
  return themeStyles[family]
}
