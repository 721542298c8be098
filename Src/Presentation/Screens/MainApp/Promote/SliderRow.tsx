import { StyleSheet, View } from 'react-native'
import { Slider, type SliderProps } from '@/Platform/touch/Slider'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'

interface SliderRowProps extends SliderProps {
  /** The value in words. */
  text: string
}

/** A slider below its name and what it stands at. */
export function SliderRow({ text, ...slider }: SliderRowProps) {
  return (
    <View>
      <View style={styles.row}>
        <CommonTypography variant="semiRegular" fontFamily="Medium">
          {slider.label}
        </CommonTypography>
        <CommonTypography variant="semiRegular" fontFamily="Bold">
          {text}
        </CommonTypography>
      </View>
      <Slider {...slider} />
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
})
