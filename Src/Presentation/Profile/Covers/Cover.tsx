import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { GradientView } from '@/Platform/look/GradientView'
import { Picture } from '@/Platform/photos/Picture'
import { IC_TEXT_LOGO } from '@/Presentation/Assets/images'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { isTextCover, parseTextCover } from '@/Services/Profiles/covers'

interface CoverProps {
  entry: string
  /** A thumbnail, with smaller text. */
  isSmall?: boolean
  style?: StyleProp<ViewStyle>
}

/** One cover of a profile: a picture, or a text on a gradient. */
export function Cover({ entry, isSmall = false, style }: CoverProps) {
  if (!isTextCover(entry)) return <Picture source={resolveImageUrl(entry)} style={style} />
  const { colours, text } = parseTextCover(entry)
  return (
    <GradientView colors={colours} horizontal style={[styles.drawn, style]}>
      <CommonTypography
        variant={isSmall ? 'extraSmall' : 'subHeading2'}
        fontFamily="Bold"
        numberOfLines={isSmall ? 2 : 3}
        textStyle={[styles.text, isSmall ? styles.smallText : styles.largeText]}
      >
        {text}
      </CommonTypography>
    </GradientView>
  )
}

export function CoverPlaceholder({ style }: { style?: StyleProp<ViewStyle> }) {
  const palette = useDravikTheme()
  return (
    <View style={[styles.drawn, { backgroundColor: `${palette.primary}20` }, style]}>
      <Picture source={IC_TEXT_LOGO} fit="contain" style={styles.logo} />
    </View>
  )
}

const styles = StyleSheet.create({
  drawn: { alignItems: 'center', justifyContent: 'center' },
  text: { color: 'white', textAlign: 'center' },
  smallText: { paddingHorizontal: 6 },
  // Keeps the text above the profile panel, which overlaps the lower part of the cover.
  largeText: { paddingHorizontal: 24, paddingBottom: 40, lineHeight: 30 },
  logo: { width: 164, height: 36, opacity: 0.72, marginBottom: 40 },
})
