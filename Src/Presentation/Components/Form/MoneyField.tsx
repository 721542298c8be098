import { StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { TextField, type TextFieldProps } from './TextField'

interface MoneyFieldProps extends Omit<TextFieldProps, 'before'> {
  /** Stands before the amount: "৳", "$". */
  currency?: string
}

/** Holds what was typed; `amountOf` tells which sum that is. */
export function MoneyField({ currency = '৳', ...rest }: MoneyFieldProps) {
  const sign = (
    <CommonTypography aria-hidden color="secondaryContent" textStyle={styles.sign}>
      {currency}
    </CommonTypography>
  )
  return <TextField keyboardType="decimal-pad" placeholder="0" {...rest} before={sign} />
}

const styles = StyleSheet.create({ sign: { marginLeft: 14, marginRight: -6 } })
