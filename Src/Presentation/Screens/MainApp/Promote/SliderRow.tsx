import { StyleSheet, View } from 'react-native'
import { Slider } from '@/Platform/touch/Slider'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useSlide } from './useSlide'

interface SliderRowProps {
  label: string
  value: number
  min: number
  max: number
  /** Formats the value, such as "25 km". */
  formatValue(value: number): string
  /** Called when the thumb comes to rest at another value. */
  onChange(value: number): void
  /** Called at each step while the thumb moves. */
  onMove?(value: number): void
}

/**
 * A slider with its label and its value above. `onMove` is called while the thumb moves, `onChange`
 * when it rests.
 */
export function SliderRow({ label, min, max, formatValue, onMove, ...rest }: SliderRowProps) {
  const { value, onChange, onDone } = useSlide(rest.value, rest.onChange)
  return (
    <View>
      <View style={styles.row}>
        <CommonTypography variant="semiRegular" fontFamily="Medium">
          {label}
        </CommonTypography>
        <CommonTypography variant="semiRegular" fontFamily="Bold">
          {formatValue(value)}
        </CommonTypography>
      </View>
      <Slider
        label={label}
        value={value}
        min={min}
        max={max}
        onChange={(next) => {
          onChange(next)
          onMove?.(next)
        }}
        onDone={onDone}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
})
