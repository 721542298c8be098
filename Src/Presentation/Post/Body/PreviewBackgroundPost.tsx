import { StyleSheet, View } from 'react-native'
import { LinkableText } from '@/Presentation/DeepLinks/LinkableText'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { faceOf } from '@/Presentation/Theme/typography'

const LONG_TEXT = 140

interface PreviewBackgroundPostProps {
  caption?: string
  backgroundColor?: string
  textColor?: string
  isOpenAtFirst?: boolean
}

/** A text that stands large on a colour. */
export function PreviewBackgroundPost({
  caption = '',
  backgroundColor = 'teal',
  textColor = '#ffffff',
  isOpenAtFirst,
}: PreviewBackgroundPostProps) {
  const { OrientationRS } = useResponsiveSize()
  const fontSize = OrientationRS(caption.length > LONG_TEXT ? 24 : 28)
  return (
    <View
      style={[
        styles.ground,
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
        isOpenAtFirst={isOpenAtFirst}
        text={caption}
        // The brand's own colour would vanish on some grounds.
        linkColor={textColor}
        textStyle={[styles.text, { color: textColor, fontSize, lineHeight: fontSize * 1.45 }]}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  ground: { alignItems: 'center', justifyContent: 'center' },
  text: { textAlign: 'center', ...faceOf('Bold') },
})
