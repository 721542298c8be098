import { Platform, TextInput, useWindowDimensions } from 'react-native'
import type { GrowingInputProps } from './GrowingInput.types'

export function GrowingInput({ style, ...props }: GrowingInputProps) {
  const { height } = useWindowDimensions()
  // Android 8 shows nothing of a field that is taller than the screen: react-native issue 31583.
  const isLimited = [26, 27].includes(Number(Platform.Version))
  return <TextInput {...props} multiline style={[isLimited && { maxHeight: height / 2 }, style]} />
}
