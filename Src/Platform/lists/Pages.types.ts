import type { ReactElement, Ref } from 'react'

export interface PagesHandle {
  toIndex(index: number, animated: boolean): void
}

/** One row fills the view, and a swipe up goes one row further. */
export interface PagesProps<T> {
  data: readonly T[]
  /** One key per row. The page in view stays there when rows before it come or go. */
  keyOf(row: T): string
  /** Called again for a row only when its record, its index or this function changes. */
  renderPage(row: T, index: number): ReactElement
  /** The page that has filled three quarters of the view for 150 ms, each time it or its index changes. */
  onPage?(key: string, index: number): void
  /** As soon as another page fills most of the view, while it still moves. */
  onNear?(key: string): void
  /** The person moves the pages. */
  onDragStart?(): void
  /** The pages stand still again. */
  onDragEnd?(): void
  onEnd?(): void
  /** How many pages before the last one `onEnd` comes; 2 when absent. */
  endAt?: number
  refreshing?: boolean
  onRefresh?(): void
  /** How many pages after the one in view are drawn; 2 when absent. The one before it always is. */
  drawAhead?: number
  /** `false` while something inside a page is dragged. */
  scrolls?: boolean
  /** Below the last page. */
  footer?: ReactElement
  /** Fills the view when there are no pages. */
  empty?: ReactElement
  testID?: string
  ref?: Ref<PagesHandle>
}
