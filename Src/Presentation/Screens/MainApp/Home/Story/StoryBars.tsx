import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated'
import { animateProgress } from '@/Platform/look/animateProgress'
import { elapsedAt, type StoryClock } from '@/Services/Stories/storyClock'

/**
 * One bar for each story of the author: full before the current story, filling for it, and empty
 * after it.
 */
export function StoryBars({ clock }: { clock: StoryClock }) {
  const count = clock.storyCounts[clock.authorIndex] ?? 0
  return (
    <View aria-hidden style={styles.bars}>
      {Array.from({ length: count }, (_, i) => (
        <View key={i} style={[styles.bar, count > 20 && styles.thin]}>
          {i < clock.storyIndex && <View style={styles.fill} />}
          {i === clock.storyIndex && <FillingBar key={clock.run} clock={clock} />}
        </View>
      ))}
    </View>
  )
}

function FillingBar({ clock }: { clock: StoryClock }) {
  const progress = useSharedValue(0)
  useEffect(() => {
    const elapsed = Math.min(clock.lengthMs, elapsedAt(clock, Date.now()))
    cancelAnimation(progress)
    progress.value = elapsed / clock.lengthMs
    if (clock.runningSince === undefined) return
    progress.value = animateProgress(clock.lengthMs - elapsed)
  }, [clock, progress])
  const scaleStyle = useAnimatedStyle(() => ({ transform: [{ scaleX: progress.value }] }))
  return <Animated.View testID="story-progress" style={[styles.fill, styles.filling, scaleStyle]} />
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
