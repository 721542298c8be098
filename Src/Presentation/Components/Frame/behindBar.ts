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
  const state = useRef({
    scrollTop: 0,
    height: height ?? Number.POSITIVE_INFINITY,
    behind: undefined as BehindBar,
  })
  const update = () => {
    const { scrollTop, height, behind } = state.current
    const next = scrollTop > height - top ? 'rows' : isDark ? 'cover' : undefined
    // Runs on every scroll event: report only changes.
    if (next === behind) return
    state.current.behind = next
    report(next)
  }
  useLayoutEffect(update)
  useLayoutEffect(() => {
    const { current } = state
    return () => {
      current.behind = undefined
      report(undefined)
    }
  }, [report])
  return {
    onScrolled(scrollTop: number) {
      state.current.scrollTop = scrollTop
      update()
    },
    onCoverLayout({ nativeEvent }: LayoutChangeEvent) {
      const { y, height } = nativeEvent.layout
      state.current.height = y + height
      update()
    },
  }
}
