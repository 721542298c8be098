import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useRef, useState } from 'react'
import {
  Animated,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollView,
} from 'react-native'
import { nativeDriver } from '@/Platform/look/nativeDriver'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { nextSlide } from './nextSlide'

const SLIDE_MS = 5000

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>

/** How far the slides are scrolled, in points: two animated values and, for code, a plain one. */
function createScrollState() {
  const nativeScrollX = new Animated.Value(0)
  const jsScrollX = new Animated.Value(0)
  const latestScroll = { x: 0 }
  const onScroll = Animated.event<NativeScrollEvent>(
    [{ nativeEvent: { contentOffset: { x: nativeScrollX } } }],
    {
      ...nativeDriver,
      listener({ nativeEvent }: ScrollEvent) {
        latestScroll.x = nativeEvent.contentOffset.x
        jsScrollX.setValue(latestScroll.x)
      },
    },
  )
  return { nativeScrollX, jsScrollX, latestScroll, onScroll }
}

/**
 * Slides as wide as the window, which advance by themselves while the screen is focused. Use
 * `nativeScrollX` for transforms and opacity, which are animated natively, and `jsScrollX` for
 * widths, which are not.
 */
export function useSlides() {
  const { RWidth } = useResponsiveSize()
  const scrollView = useRef<ScrollView>(null)
  const [{ latestScroll, ...scrollState }] = useState(createScrollState)

  useFocusEffect(
    useCallback(() => {
      const timer = setInterval(() => {
        const next = nextSlide(latestScroll.x / RWidth)
        if (next !== null) scrollView.current?.scrollTo({ x: next * RWidth, animated: true })
      }, SLIDE_MS)
      return () => clearInterval(timer)
    }, [RWidth, latestScroll]),
  )
  return { scrollView, ...scrollState }
}

/** A style value that changes from `inView` to `outOfView` as the slide is scrolled away. */
export function interpolateSlide(
  scrollX: Animated.Value,
  {
    index,
    width,
    inView,
    outOfView,
  }: { index: number; width: number; inView: number; outOfView: number },
) {
  return scrollX.interpolate({
    inputRange: [index - 1, index, index + 1].map((slide) => slide * width),
    outputRange: [outOfView, inView, outOfView],
    extrapolate: 'clamp',
  })
}
