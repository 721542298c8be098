import { StyleSheet, View } from 'react-native'
import { LinkableText } from '@/Presentation/DeepLinks/LinkableText'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { fontStyle } from '@/Presentation/Theme/typography'

const LONG_TEXT_LENGTH = 140

interface PreviewBackgroundPostProps {
  caption?: string
  backgroundColor?: string
  textColor?: string
  isInitiallyExpanded?: boolean
}

/** The text of a post in large letters on a coloured background. */
export function PreviewBackgroundPost({
  caption = '',
  backgroundColor = 'teal',
  textColor = '#ffffff',
  isInitiallyExpanded,
}: PreviewBackgroundPostProps) {
  const { OrientationRS } = useResponsiveSize()
  const fontSize = OrientationRS(caption.length > LONG_TEXT_LENGTH ? 24 : 28)
  return (
    <View
      style={[
        styles.background,
        {
          minHeight: OrientationRS(250),
          paddingHorizontal: OrientationRS(16),
          paddingVertical: OrientationRS(8),
          backgroundColor,
        },
      ]}
    >
      <LinkableText
        expandable
        isInitiallyExpanded={isInitiallyExpanded}
        text={caption}
        // The default link colour would be unreadable on some backgrounds.
        linkColor={textColor}
        textStyle={[styles.text, { color: textColor, fontSize, lineHeight: fontSize * 1.45 }]}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  background: { alignItems: 'center', justifyContent: 'center' },
  text: { textAlign: 'center', ...fontStyle('Bold') },
})
