import { createContext, use, useLayoutEffect, useRef } from 'react'
import type { LayoutChangeEvent } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

/** What is behind the status bar: a dark cover, scrolled rows, or neither (`undefined`). */
export type BehindBar = 'cover' | 'rows' | undefined

/** Reports to the `ScreenFrame` what is behind the status bar. */
export const BehindBarContext = createContext<(behind: BehindBar) => void>(() => {})

interface Cover {
  /** Height of the cover, down to any text on it. `undefined`: `onCoverLayout` measures it. */
  height?: number
  /** Whether the cover is dark, so that the status bar needs white icons. */
  isDark: boolean
}

/** For a cover with texts on it: set `onCoverLayout` as `onLayout` of the part above the texts. */
export interface CoverProps {
  onCoverLayout(event: LayoutChangeEvent): void
}

/**
 * Adapts the status bar to a cover that scrolls behind it. The caller has to call `onScrolled`, and
 * without `height` also `onCoverLayout`.
 */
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
    // Runs on every scroll event: report only changes.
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
