import { toLatinDigits } from '@/Core/digits'
import { TextField, type TextFieldProps } from './TextField'

/** Other apps copy numbers with special blanks, hyphens and invisible marks. Servers refuse them. */
const toPlainNumber = (text: string): string =>
  toLatinDigits(text)
    .replace(/\p{Cf}/gu, '')
    .replace(/\p{Zs}/gu, ' ')
    .replace(/\p{Pd}/gu, '-')

/** For phone and account numbers: converts Bengali digits to Latin ones, and pasted texts. */
export function PhoneField({ onChangeText, ...rest }: TextFieldProps) {
  return (
    <TextField
      keyboardType="phone-pad"
      {...rest}
      onChangeText={(text) => onChangeText?.(toPlainNumber(text))}
    />
  )
}
