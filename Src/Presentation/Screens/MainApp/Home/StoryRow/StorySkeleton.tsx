import { StyleSheet, View } from 'react-native'
import { Skeleton, SkeletonGroup } from '@/Presentation/Components/Cards/Skeleton'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { cardSize } from './cardSize'

/** A placeholder as tall as the story row, so that the posts below do not jump. */
export function StorySkeleton({ isCircle }: { isCircle: boolean }) {
  const sizes = useResponsiveSize()
  const { OrientationRS: rs } = sizes
  const { width, height, ringSize } = cardSize(sizes)
  const gap = { gap: rs(isCircle ? 10 : 8), paddingHorizontal: rs(16) }
  return (
    <SkeletonGroup style={[styles.row, gap]}>
      {[0, 1, 2, 3, 4].map((i) =>
        isCircle ? (
          <View key={i} style={[styles.circle, { width: rs(74), gap: rs(8) }]}>
            <Skeleton width={rs(74)} height={rs(74)} borderRadius={rs(37)} />
            <Skeleton width={rs(50)} height={14} />
          </View>
        ) : (
          <Skeleton
            key={i}
            width={width}
            height={height}
            borderRadius={14}
            style={{ marginTop: ringSize / 2 }}
          />
        ),
      )}
    </SkeletonGroup>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', paddingVertical: 12, overflow: 'hidden' },
  circle: { alignItems: 'center' },
})
