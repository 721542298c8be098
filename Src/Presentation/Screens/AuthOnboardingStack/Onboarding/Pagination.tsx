import { Animated, StyleSheet, View } from 'react-native'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { interpolateSlide } from './useSlides'

interface PaginationProps {
  count: number
  /** How far the slides are scrolled, in points. */
  scrollX: Animated.Value
}

/** One dot for each slide; the dot of the slide in view is the widest. */
export function Pagination({ count, scrollX }: PaginationProps) {
  const { RWidth: width, Rp } = useResponsiveSize()
  const palette = useDravikTheme()
  const dotStyle = { marginHorizontal: Rp(13), backgroundColor: palette.primary }
  return (
    <View style={styles.row}>
      {Array.from({ length: count }, (_, index) => (
        <Animated.View
          key={index}
          style={[
            styles.dot,
            dotStyle,
            {
              width: interpolateSlide(scrollX, { index, width, inView: 20, outOfView: 10 }),
              opacity: interpolateSlide(scrollX, { index, width, inView: 1, outOfView: 0.5 }),
            },
          ]}
        />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center' },
  dot: { height: 10, borderRadius: 5 },
})
