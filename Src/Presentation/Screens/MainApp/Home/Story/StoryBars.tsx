import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated'
import { fillIn } from '@/Platform/look/fillIn'
import { elapsedAt, type StoryClock } from '@/Services/Stories/storyClock'

/** One bar for each story of the author: full, filling or empty. */
export function StoryBars({ clock }: { clock: StoryClock }) {
  const count = clock.counts[clock.author] ?? 0
  return (
    <View aria-hidden style={styles.bars}>
      {Array.from({ length: count }, (_, at) => (
        <View key={at} style={[styles.bar, count > 20 && styles.thin]}>
          {at < clock.story && <View style={styles.fill} />}
          {at === clock.story && <Filling key={clock.run} clock={clock} />}
        </View>
      ))}
    </View>
  )
}

function Filling({ clock }: { clock: StoryClock }) {
  const share = useSharedValue(0)
  useEffect(() => {
    const elapsed = Math.min(clock.lengthMs, elapsedAt(clock, Date.now()))
    cancelAnimation(share)
    share.value = elapsed / clock.lengthMs
    if (clock.since === undefined) return
    share.value = fillIn(clock.lengthMs - elapsed)
  }, [clock, share])
  const filled = useAnimatedStyle(() => ({ transform: [{ scaleX: share.value }] }))
  return <Animated.View testID="story-progress" style={[styles.fill, styles.filling, filled]} />
}

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', gap: 3, height: 3 },
  bar: {
    flex: 1,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: 'rgba(255, 255, 255, 0.4)',
  },
  thin: { marginHorizontal: -1 },
  fill: { ...StyleSheet.absoluteFill, backgroundColor: 'white' },
  filling: { transformOrigin: 'left' },
})
