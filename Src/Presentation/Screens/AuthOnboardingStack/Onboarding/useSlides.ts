import { useFocusEffect } from '@react-navigation/native'
import { useCallback } from 'react'
import type Animated from 'react-native-reanimated'
import { useAnimatedRef, useAnimatedScrollHandler, useSharedValue } from 'react-native-reanimated'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { nextSlide } from './nextSlide'

const EACH_MS = 5000

/** Slides as wide as the window that move on by themselves while the screen is looked at. */
export function useSlides() {
  const { RWidth } = useResponsiveSize()
  const list = useAnimatedRef<Animated.ScrollView>()
  const offset = useSharedValue(0)
  const onScroll = useAnimatedScrollHandler((event) => {
    offset.value = event.contentOffset.x
  })

  useFocusEffect(
    useCallback(() => {
      const timer = setInterval(() => {
        const next = nextSlide(offset.value / RWidth)
        if (next !== null) list.current?.scrollTo({ x: next * RWidth, animated: true })
      }, EACH_MS)
      return () => clearInterval(timer)
    }, [RWidth, offset, list]),
  )
  return { list, offset, onScroll }
}
