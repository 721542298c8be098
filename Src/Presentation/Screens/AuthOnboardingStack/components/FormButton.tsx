import type { StyleProp, ViewStyle } from 'react-native'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'

interface FormButtonProps {
  label: string
  busy?: boolean
  disabled?: boolean
  onPress(): void
  style?: StyleProp<ViewStyle>
}

/** The one step that a screen leads to. While it is taken it cannot be taken again. */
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
