import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useRef, useState } from 'react'
import {
  Animated,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollView,
} from 'react-native'
import { systemDriven } from '@/Platform/look/systemDriven'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { nextSlide } from './nextSlide'

const EACH_MS = 5000

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>

function followScroll() {
  const offset = new Animated.Value(0)
  const dotOffset = new Animated.Value(0)
  const place = { x: 0 }
  const onScroll = Animated.event<NativeScrollEvent>(
    [{ nativeEvent: { contentOffset: { x: offset } } }],
    {
      ...systemDriven,
      listener({ nativeEvent }: ScrollEvent) {
        place.x = nativeEvent.contentOffset.x
        dotOffset.setValue(place.x)
      },
    },
  )
  return { offset, dotOffset, place, onScroll }
}

/**
 * Slides as wide as the window, which advance by themselves while the screen is focused. Use
 * `offset` for transforms and opacity, which are animated natively, and `dotOffset` for widths.
 */
export function useSlides() {
  const { RWidth } = useResponsiveSize()
  const list = useRef<ScrollView>(null)
  const [{ place, ...scrolled }] = useState(followScroll)

  useFocusEffect(
    useCallback(() => {
      const timer = setInterval(() => {
        const next = nextSlide(place.x / RWidth)
        if (next !== null) list.current?.scrollTo({ x: next * RWidth, animated: true })
      }, EACH_MS)
      return () => clearInterval(timer)
    }, [RWidth, place]),
  )
  return { list, ...scrolled }
}

/** A style value that changes from `here` to `away` as the slide is scrolled out of view. */
export function nearSlide(
  offset: Animated.Value,
  { index, width, here, away }: { index: number; width: number; here: number; away: number },
) {
  return offset.interpolate({
    inputRange: [index - 1, index, index + 1].map((slide) => slide * width),
    outputRange: [away, here, away],
    extrapolate: 'clamp',
  })
}
