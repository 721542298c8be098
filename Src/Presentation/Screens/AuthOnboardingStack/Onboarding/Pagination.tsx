import { Animated, StyleSheet, View } from 'react-native'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { nearSlide } from './useSlides'

interface PaginationProps {
  count: number
  /** How far the slides are scrolled, in points. */
  offset: Animated.Value
}

/** One dot for each slide; the dot of the slide in view is the widest. */
export function Pagination({ count, offset }: PaginationProps) {
  const { RWidth: width, Rp } = useResponsiveSize()
  const palette = useDravikTheme()
  const look = { marginHorizontal: Rp(13), backgroundColor: palette.primary }
  return (
    <View style={styles.row}>
      {Array.from({ length: count }, (_, index) => (
        <Animated.View
          key={index}
          style={[
            styles.dot,
            look,
            {
              width: nearSlide(offset, { index, width, here: 20, away: 10 }),
              opacity: nearSlide(offset, { index, width, here: 1, away: 0.5 }),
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
