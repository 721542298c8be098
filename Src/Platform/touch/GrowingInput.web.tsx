import { TextInput, type TextStyle } from 'react-native'
import type { GrowingInputProps } from './GrowingInput.types'

// The toolkit's own measure of the text only ever grows.
const growing = { fieldSizing: 'content' } as TextStyle

export const GrowingInput = ({ style, ...props }: GrowingInputProps) => (
  <TextInput {...props} multiline numberOfLines={1} style={[growing, style]} />
)
