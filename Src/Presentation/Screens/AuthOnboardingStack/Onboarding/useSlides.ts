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

function createScrollState() {
  const offset = new Animated.Value(0)
  const dotOffset = new Animated.Value(0)
  const position = { x: 0 }
  const onScroll = Animated.event<NativeScrollEvent>(
    [{ nativeEvent: { contentOffset: { x: offset } } }],
    {
      ...nativeDriver,
      listener({ nativeEvent }: ScrollEvent) {
        position.x = nativeEvent.contentOffset.x
        dotOffset.setValue(position.x)
      },
    },
  )
  return { offset, dotOffset, position, onScroll }
}

/**
 * Slides as wide as the window, which advance by themselves while the screen is focused. Use
 * `offset` for transforms and opacity, which are animated natively, and `dotOffset` for widths.
 */
export function useSlides() {
  const { RWidth } = useResponsiveSize()
  const scrollView = useRef<ScrollView>(null)
  const [{ position, ...scrollState }] = useState(createScrollState)

  useFocusEffect(
    useCallback(() => {
      const timer = setInterval(() => {
        const next = nextSlide(position.x / RWidth)
        if (next !== null) scrollView.current?.scrollTo({ x: next * RWidth, animated: true })
      }, SLIDE_MS)
      return () => clearInterval(timer)
    }, [RWidth, position]),
  )
  return { scrollView, ...scrollState }
}

/** A style value that changes from `inView` to `outOfView` as the slide is scrolled away. */
export function interpolateSlide(
  offset: Animated.Value,
  {
    index,
    width,
    inView,
    outOfView,
  }: { index: number; width: number; inView: number; outOfView: number },
) {
  return offset.interpolate({
    inputRange: [index - 1, index, index + 1].map((slide) => slide * width),
    outputRange: [outOfView, inView, outOfView],
    extrapolate: 'clamp',
  })
}
