import type { Ref } from 'react'
import type { TextInput, TextInputProps } from 'react-native'

/** A field for several lines, as tall as its text between the two heights of its style. */
export interface GrowingInputProps extends Omit<TextInputProps, 'multiline'> {
  ref?: Ref<TextInput>
}
