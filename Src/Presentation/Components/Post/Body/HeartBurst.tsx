import { useEffect, useState } from 'react'
import { Animated, Easing, StyleSheet } from 'react-native'
import { Icon } from '../../Icon'

/** Answers a double tap. It is there only while it shows. */
export function HeartBurst({ onEnd }: { onEnd(): void }) {
  const [scale] = useState(() => new Animated.Value(0.3))
  const [opacity] = useState(() => new Animated.Value(1))
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once, from its first moment
  useEffect(() => {
    const grow = { toValue: 1, duration: 220, easing: Easing.out(Easing.back(2.5)) }
    const fade = { toValue: 0, duration: 220, delay: 260 }
    const run = Animated.sequence([
      Animated.timing(scale, { ...grow, useNativeDriver: true }),
      Animated.timing(opacity, { ...fade, useNativeDriver: true }),
    ])
    run.start(({ finished }) => finished && onEnd())
    return () => run.stop()
  }, [])
  return (
    <Animated.View style={[styles.over, { opacity, transform: [{ scale }] }]}>
      <Icon name="heart" size={104} color="white" style={styles.heart} />
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  over: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  heart: { textShadowColor: 'rgba(0,0,0,0.35)', textShadowRadius: 16 },
})
