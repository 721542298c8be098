import { StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { TextField, type TextFieldProps } from './TextField'

interface MoneyFieldProps extends Omit<TextFieldProps, 'before'> {
  /** Shown before the amount: "৳", "$". */
  currency?: string
}

/** A field for an amount of money. Its value is the typed text; `parseAmount` parses it. */
export function MoneyField({ currency = '৳', ...rest }: MoneyFieldProps) {
  const sign = (
    <CommonTypography aria-hidden color="secondaryContent" textStyle={styles.sign}>
      {currency}
    </CommonTypography>
  )
  return <TextField keyboardType="decimal-pad" placeholder="0" {...rest} before={sign} />
}

const styles = StyleSheet.create({ sign: { marginLeft: 14, marginRight: -6 } })
