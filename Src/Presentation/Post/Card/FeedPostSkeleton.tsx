import { View } from 'react-native'
import { Skeleton, SkeletonGroup } from '@/Presentation/Components/Cards/Skeleton'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'

const row = { flexDirection: 'row', alignItems: 'center' } as const

export function FeedPostSkeleton() {
  const palette = useDravikTheme()
  const { Rp, OrientationRS: rs, RWidth, primaryHorizontalGap } = useResponsiveSize()
  const inset = { paddingHorizontal: primaryHorizontalGap }
  return (
    <View
      aria-hidden
      style={{
        height: Math.round(0.75 * RWidth + rs(224)),
        marginBottom: rs(5),
        paddingTop: rs(10),
        overflow: 'hidden',
        backgroundColor: surfaceColour(palette),
      }}
    >
      <SkeletonGroup style={{ gap: rs(10) }}>
        <View style={[row, inset, { gap: rs(10) }]}>
          <Skeleton width={rs(44)} height={rs(44)} borderRadius={rs(22)} />
          <View style={{ flex: 1, gap: rs(6) }}>
            <Skeleton width={Rp(120)} height={14} />
            <Skeleton width={Rp(80)} height={12} />
          </View>
          <Skeleton width={rs(18)} height={rs(18)} />
        </View>
        <View style={[inset, { gap: rs(6) }]}>
          <Skeleton width="100%" height={14} />
          <Skeleton width="80%" height={14} />
        </View>
        <Skeleton width={RWidth} height={RWidth * 0.75} borderRadius={0} />
        <View style={[row, inset, { gap: rs(6) }]}>
          <Skeleton width={rs(20)} height={rs(20)} borderRadius={rs(10)} />
          <Skeleton width={Rp(80)} height={14} />
          <Skeleton width={Rp(60)} height={14} style={{ marginLeft: 'auto' }} />
        </View>
        <View style={[row, inset, { justifyContent: 'space-between' }]}>
          {[50, 70, 45].map((width) => (
            <View key={width} style={[row, { gap: rs(6) }]}>
              <Skeleton width={rs(36)} height={rs(36)} />
              <Skeleton width={Rp(width)} height={14} />
            </View>
          ))}
        </View>
      </SkeletonGroup>
    </View>
  )
}
