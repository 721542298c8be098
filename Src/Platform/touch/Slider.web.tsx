import { type CSSProperties, useEffect, useEffectEvent, useRef } from 'react'
import { View } from 'react-native'
import { usePlatformTheme } from '../look/look'
import type { SliderProps } from './Slider.types'

export type { SliderProps } from './Slider.types'

/** The browser's own slider, which can also be moved with the keyboard. */
export function Slider(props: SliderProps) {
  const { value, min, max, step = 1, onChange, disabled, label, style, testID } = props
  const { colours } = usePlatformTheme()
  const input = useRef<HTMLInputElement>(null)
  const reportDone = useEffectEvent((newValue: number) => props.onDone?.(newValue))
  useEffect(() => {
    const element = input.current
    // The browser's "change" event comes on release; React's `onChange` on each movement.
    const onRelease = () => reportDone(Number(element?.value))
    element?.addEventListener('change', onRelease)
    return () => element?.removeEventListener('change', onRelease)
  }, [])
  return (
    <View style={style} testID={testID}>
      <input
        ref={input}
        type="range"
        aria-label={label}
        value={value}
        min={min}
        max={max}
        step={step}
        disabled={disabled}
        onChange={(event) => onChange(Number(event.currentTarget.value))}
        style={{ ...sliderStyle, accentColor: colours.accent }}
      />
    </View>
  )
}

const sliderStyle: CSSProperties = { width: '100%', height: 32, margin: 0, touchAction: 'none' }
