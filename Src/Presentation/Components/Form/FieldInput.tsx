import type { Ref } from 'react'
import { StyleSheet, TextInput, type TextInputProps } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { fontStyle } from '@/Presentation/Theme/typography'

interface FieldInputProps extends TextInputProps {
  ref?: Ref<TextInput>
}

/** The text input inside a `FieldBox`. */
export function FieldInput({ style, ...input }: FieldInputProps) {
  const palette = useDravikTheme()
  return (
    <TextInput
      placeholderTextColor={palette.secondaryContent}
      selectionColor={palette.primary}
      {...input}
      style={[styles.input, { color: palette.text1 }, input.multiline && styles.lines, style]}
    />
  )
}

const styles = StyleSheet.create({
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 48,
    paddingHorizontal: 14,
    paddingVertical: 0,
    ...fontStyle('Regular'),
    fontSize: 16,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  lines: { minHeight: 96, paddingVertical: 12, lineHeight: 22, textAlignVertical: 'top' },
})
