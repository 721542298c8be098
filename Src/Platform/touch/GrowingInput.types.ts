import type { Ref } from 'react'
import type { TextInput, TextInputProps } from 'react-native'

/**
 * A multiline field that grows with its text, between `minHeight` and `maxHeight` of its style. In
 * a browser, `onBlur` is delayed until the press that blurs the field has ended: a change of layout
 * during the press could move the pressed button away.
 */
export interface GrowingInputProps extends Omit<TextInputProps, 'multiline'> {
  ref?: Ref<TextInput>
}
