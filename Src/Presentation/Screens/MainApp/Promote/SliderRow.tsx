import { StyleSheet, View } from 'react-native'
import { Slider } from '@/Platform/touch/Slider'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useSlide } from './useSlide'

interface SliderRowProps {
  label: string
  value: number
  min: number
  max: number
  /** A value in words. */
  textOf(value: number): string
  /** The thumb has come to rest. */
  onChange(value: number): void
  /** At each movement. */
  onMove?(value: number): void
}

/** A slider below its name and what it stands at. */
export function SliderRow({ label, min, max, textOf, onMove, ...rest }: SliderRowProps) {
  const { value, onChange, onDone } = useSlide(rest.value, rest.onChange)
  return (
    <View>
      <View style={styles.row}>
        <CommonTypography variant="semiRegular" fontFamily="Medium">
          {label}
        </CommonTypography>
        <CommonTypography variant="semiRegular" fontFamily="Bold">
          {textOf(value)}
        </CommonTypography>
      </View>
      <Slider
        label={label}
        value={value}
        min={min}
        max={max}
        onChange={(moved) => {
          onChange(moved)
          onMove?.(moved)
        }}
        onDone={onDone}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
})
