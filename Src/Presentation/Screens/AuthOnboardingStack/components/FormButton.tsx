import type { StyleProp, ViewStyle } from 'react-native'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'

interface FormButtonProps {
  label: string
  busy?: boolean
  disabled?: boolean
  onPress(): void
  style?: StyleProp<ViewStyle>
}

/** The main button of a form. It cannot be pressed while `busy`. */
export function FormButton({ label, busy = false, disabled, onPress, style }: FormButtonProps) {
  return (
    <CommonButton
      label={label}
      loading={busy}
      disabled={busy || disabled}
      onPress={onPress}
      buttonStyle={[{ marginTop: 8 }, style]}
    />
  )
}
