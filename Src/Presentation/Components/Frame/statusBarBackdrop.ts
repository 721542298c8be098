import { createContext, use, useLayoutEffect, useRef } from 'react'
import type { LayoutChangeEvent } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

/** What is behind the status bar: a dark cover, scrolled rows, or neither (`undefined`). */
export type StatusBarBackdrop = 'cover' | 'rows' | undefined

/** Reports to the `ScreenFrame` what is behind the status bar. */
export const StatusBarBackdropContext = createContext<(backdrop: StatusBarBackdrop) => void>(
  () => {},
)

interface Cover {
  /**
   * Height of the cover, down to any text on it; 0 without a cover. `undefined`: `onCoverLayout`
   * measures it.
   */
  height?: number
  /** Whether the cover is dark, so that the status bar needs white icons. */
  isDark: boolean
}

/** For a cover with texts on it: set `onCoverLayout` as `onLayout` of the part above the texts. */
export interface CoverProps {
  onCoverLayout(event: LayoutChangeEvent): void
}

/**
 * Adapts the status bar to what has scrolled behind it: a cover, or the rows below. The caller has to
 * call `onScrolled`, and without `height` also `onCoverLayout`.
 */
export function useStatusBarBackdrop({ height, isDark }: Cover) {
  const reportBackdrop = use(StatusBarBackdropContext)
  const { top } = useSafeAreaInsets()
  const state = useRef({
    scrollTop: 0,
    coverBottom: height ?? Number.POSITIVE_INFINITY,
    backdrop: undefined as StatusBarBackdrop,
  })
  const update = () => {
    const { scrollTop, coverBottom, backdrop } = state.current
    const newBackdrop = scrollTop > coverBottom - top ? 'rows' : isDark ? 'cover' : undefined
    // Runs on every scroll event: report only changes.
    if (newBackdrop === backdrop) return
    state.current.backdrop = newBackdrop
    reportBackdrop(newBackdrop)
  }
  useLayoutEffect(update)
  useLayoutEffect(() => {
    const { current } = state
    return () => {
      current.backdrop = undefined
      reportBackdrop(undefined)
    }
  }, [reportBackdrop])
  return {
    onScrolled(scrollTop: number) {
      state.current.scrollTop = scrollTop
      update()
    },
    onCoverLayout({ nativeEvent }: LayoutChangeEvent) {
      const { y, height } = nativeEvent.layout
      state.current.coverBottom = y + height
      update()
    },
  }
}
