import { TextInput } from 'react-native'
import type { GrowingInputProps } from './GrowingInput.types'

export const GrowingInput = (props: GrowingInputProps) => <TextInput {...props} multiline />
