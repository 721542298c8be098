import { Switch, type SwitchProps } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface ToggleProps extends Pick<SwitchProps, 'value' | 'disabled' | 'onValueChange'> {
  /** For screen readers. */
  label: string
}

// Web only: there the thumb of an active switch has its own colour property.
const webProps: object = { activeThumbColor: '#FFFFFF' }

/** A switch in the colours of the app. */
export function Toggle({ label, ...rest }: ToggleProps) {
  const palette = useDravikTheme()
  return (
    <Switch
      {...rest}
      {...webProps}
      accessibilityLabel={label}
      thumbColor="#FFFFFF"
      trackColor={{ true: palette.primary, false: palette.dark ? '#5A5E69' : '#C9CED6' }}
    />
  )
}
