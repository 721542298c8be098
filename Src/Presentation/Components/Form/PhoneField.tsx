import { toLatinDigits } from '@/Core/digits'
import { TextField, type TextFieldProps } from './TextField'

/** For phone and account numbers: converts Bengali digits to Latin ones. */
export function PhoneField({ onChangeText, ...rest }: TextFieldProps) {
  return (
    <TextField
      keyboardType="phone-pad"
      {...rest}
      onChangeText={(text) => onChangeText?.(toLatinDigits(text))}
    />
  )
}
