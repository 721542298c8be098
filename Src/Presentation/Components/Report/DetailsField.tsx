import { useState } from 'react'
import { StyleSheet, type TextInputProps } from 'react-native'
import { SheetInput } from '@/Platform/dialogs/Sheet'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { getTypographyVariants } from '@/Presentation/Theme/typography'

const LONGEST = 500
const PADDING = 12

interface DetailsFieldProps extends TextInputProps {
  isOneLine?: boolean
}

/** What a person adds to a report. It grows with the text, up to a point. */
export function DetailsField({ isOneLine = false, ...props }: DetailsFieldProps) {
  const palette = useDravikTheme()
  const { OrientationRS } = useResponsiveSize()
  const [content, setContent] = useState(0)
  const height = isOneLine
    ? OrientationRS(48)
    : Math.min(OrientationRS(180), Math.max(OrientationRS(100), content + 2 * PADDING))
  return (
    <SheetInput
      {...props}
      multiline={!isOneLine}
      maxLength={LONGEST}
      aria-label={props.placeholder}
      placeholderTextColor={palette.secondaryContent}
      onContentSizeChange={({ nativeEvent }) => setContent(nativeEvent.contentSize.height)}
      style={[
        getTypographyVariants('Regular', palette).regular,
        styles.field,
        // The sheet itself is about as dark as the fields of a screen.
        { height, backgroundColor: palette.dark ? palette.base_100 : palette.base_300 },
      ]}
    />
  )
}

const styles = StyleSheet.create({
  field: { padding: PADDING, borderRadius: 12, textAlignVertical: 'top' },
})
