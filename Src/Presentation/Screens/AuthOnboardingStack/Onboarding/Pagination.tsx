import { StyleSheet, View } from 'react-native'
import Animated, { interpolate, type SharedValue, useAnimatedStyle } from 'react-native-reanimated'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface PaginationProps {
  count: number
  /** How far the slides are scrolled, in points. */
  offset: SharedValue<number>
}

/** One dot for each slide; the dot of the slide in view is the widest. */
export function Pagination({ count, offset }: PaginationProps) {
  return (
    <View style={styles.row}>
      {Array.from({ length: count }, (_, index) => (
        <Dot key={index} index={index} offset={offset} />
      ))}
    </View>
  )
}

function Dot({ index, offset }: { index: number; offset: SharedValue<number> }) {
  const { RWidth, Rp } = useResponsiveSize()
  const palette = useDravikTheme()
  const moving = useAnimatedStyle(() => {
    const stops = [index - 1, index, index + 1].map((slide) => slide * RWidth)
    return {
      width: interpolate(offset.value, stops, [10, 20, 10], 'clamp'),
      opacity: interpolate(offset.value, stops, [0.5, 1, 0.5], 'clamp'),
    }
  }, [index, RWidth])
  return (
    <Animated.View
      style={[styles.dot, { marginHorizontal: Rp(13), backgroundColor: palette.primary }, moving]}
    />
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center' },
  dot: { height: 10, borderRadius: 5 },
})
