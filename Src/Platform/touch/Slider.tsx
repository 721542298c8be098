import SystemSlider from '@react-native-community/slider'
import { usePlatformTheme } from '../look/look'
import type { SliderProps } from './Slider.types'

export type { SliderProps } from './Slider.types'

export function Slider(props: SliderProps) {
  const { value, min, max, step = 1, onChange, onDone, disabled, label, style, testID } = props
  const { colours } = usePlatformTheme()
  return (
    <SystemSlider
      testID={testID}
      style={style}
      // The package ignores `aria-label`.
      accessibilityLabel={label}
      value={value}
      minimumValue={min}
      maximumValue={max}
      step={step}
      onValueChange={onChange}
      onSlidingComplete={onDone}
      disabled={disabled}
      minimumTrackTintColor={colours.accent}
      maximumTrackTintColor={colours.line}
      thumbTintColor={colours.accent}
    />
  )
}
