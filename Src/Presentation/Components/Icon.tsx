import glyphs from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Ionicons.json'
import { type StyleProp, Text, type TextStyle } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'

export type IconName = keyof typeof glyphs

export interface IconProps {
  name: IconName
  size?: number
  /** The palette's text colour when none is given. */
  color?: string
  style?: StyleProp<TextStyle>
}

/** A glyph of the icon font. It says nothing to a screen reader: what it stands in has the label. */
export function Icon({ name, size = 24, color, style }: IconProps) {
  const palette = useDravikTheme()
  const own: TextStyle = {
    color: color ?? palette.primaryContent,
    fontFamily: 'Ionicons',
    fontSize: size,
    lineHeight: size,
    includeFontPadding: false,
    userSelect: 'none',
  }
  return (
    <Text aria-hidden allowFontScaling={false} style={[own, style]}>
      {String.fromCodePoint(glyphs[name])}
    </Text>
  )
}
