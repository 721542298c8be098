import glyphs from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Ionicons.json'
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'

export type IconName = keyof typeof glyphs

interface IconProps {
  name: IconName
  size?: number
  /** By default the palette's text colour. */
  color?: string
  style?: StyleProp<TextStyle>
}

/** A glyph of the icon font. Hidden from screen readers: a text or label has to say the same. */
export function Icon({ name, size = 24, color, style }: IconProps) {
  'use no memo' // the React Compiler's memoisation costs more than it saves
  const palette = useDravikTheme()
  const glyphStyle = { color: color ?? palette.primaryContent, fontSize: size, lineHeight: size }
  return (
    <Text aria-hidden allowFontScaling={false} style={[styles.glyph, glyphStyle, style]}>
      {String.fromCodePoint(glyphs[name])}
    </Text>
  )
}

const styles = StyleSheet.create({
  glyph: { fontFamily: 'Ionicons', includeFontPadding: false, userSelect: 'none' },
})
