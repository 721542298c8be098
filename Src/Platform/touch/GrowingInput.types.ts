import type { Ref } from 'react'
import type { TextInput, TextInputProps } from 'react-native'

/**
 * A field for several lines, as tall as its text between the two heights of its style. It tells of its
 * lost focus once the press that took it has ended: what goes away then does not move what is pressed.
 */
export interface GrowingInputProps extends Omit<TextInputProps, 'multiline'> {
  ref?: Ref<TextInput>
}
