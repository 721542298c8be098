import type { ReactElement, Ref } from 'react'

export interface PagesHandle {
  scrollToIndex(index: number, animated: boolean): void
}

/** One row fills the view, and a swipe up goes one row further. */
export interface PagesProps<T> {
  data: readonly T[]
  /** One key per row. The page in view stays there when rows before it come or go. */
  keyOf(row: T): string
  /** Called again for a rendered page only if its record, its index or this function changes. */
  renderPage(row: T, index: number): ReactElement
  /** Called when a page has filled 75 percent of the view for 150 ms, or its index changes. */
  onPage?(key: string, index: number): void
  /** Called before `onPage`: as soon as a page fills more than half of the view. */
  onHalfVisible?(key: string): void
  /** The person starts to scroll. */
  onDragStart?(): void
  /** The pages have come to rest after the person has scrolled. */
  onDragEnd?(): void
  onEnd?(): void
  /** How many pages before the last one `onEnd` is called; 2 when absent. */
  endAt?: number
  refreshing?: boolean
  onRefresh?(): void
  /** How many of the next pages are rendered; 2 when absent. */
  renderAhead?: number
  /** `false` stops scrolling, for example while something inside a page is dragged. */
  canScroll?: boolean
  /** Below the last page. */
  footer?: ReactElement
  /** Fills the view when there are no pages. */
  empty?: ReactElement
  testID?: string
  ref?: Ref<PagesHandle>
}
