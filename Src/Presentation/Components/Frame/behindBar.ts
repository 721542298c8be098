import { createContext, use, useLayoutEffect, useRef } from 'react'
import type { LayoutChangeEvent } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

/** What lies behind the system's bar: a picture, or rows that run through it. Else the screen's ground. */
export type BehindBar = 'cover' | 'rows' | undefined

/** Tells the frame of the screen. */
export const BehindBarContext = createContext<(behind: BehindBar) => void>(() => {})

interface Cover {
  /** Where it ends, or texts on it begin, if that is known before it is laid out. */
  height?: number
  /** It is dark enough for white signs. */
  isDark: boolean
}

/** For a head with texts: the part of its cover above them tells where it lies. */
export interface CoverProps {
  onCoverLayout(event: LayoutChangeEvent): void
}

/** For what scrolls from behind the system's bar on: tell of each scrolling, and of the cover's layout. */
export function useCoverBehindBar({ height, isDark }: Cover) {
  const report = use(BehindBarContext)
  const { top } = useSafeAreaInsets()
  const now = useRef({
    scrollTop: 0,
    height: height ?? Number.POSITIVE_INFINITY,
    behind: undefined as BehindBar,
  })
  const measure = () => {
    const { scrollTop, height, behind } = now.current
    const next = scrollTop > height - top ? 'rows' : isDark ? 'cover' : undefined
    // It is asked at each step of a finger.
    if (next === behind) return
    now.current.behind = next
    report(next)
  }
  useLayoutEffect(measure)
  useLayoutEffect(() => {
    const { current } = now
    return () => {
      current.behind = undefined
      report(undefined)
    }
  }, [report])
  return {
    onScrolled(scrollTop: number) {
      now.current.scrollTop = scrollTop
      measure()
    },
    onCoverLayout({ nativeEvent }: LayoutChangeEvent) {
      const { y, height } = nativeEvent.layout
      now.current.height = y + height
      measure()
    },
  }
}
