import glyphs from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Ionicons.json'
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'

export type IconName = keyof typeof glyphs

interface IconProps {
  name: IconName
  size?: number
  /** The palette's text colour when none is given. */
  color?: string
  style?: StyleProp<TextStyle>
}

/** A glyph of the icon font. It says nothing to a screen reader: what it stands in has the label. */
export function Icon({ name, size = 24, color, style }: IconProps) {
  'use no memo' // as in CommonTypography
  const palette = useDravikTheme()
  const own = { color: color ?? palette.primaryContent, fontSize: size, lineHeight: size }
  return (
    <Text aria-hidden allowFontScaling={false} style={[styles.glyph, own, style]}>
      {String.fromCodePoint(glyphs[name])}
    </Text>
  )
}

const styles = StyleSheet.create({
  glyph: { fontFamily: 'Ionicons', includeFontPadding: false, userSelect: 'none' },
})
