import type { ReactElement, Ref } from 'react'

export interface PagesHandle {
  toIndex(index: number, animated: boolean): void
}

/** One row fills the view, and a swipe goes one row further. */
export interface PagesProps<T> {
  data: readonly T[]
  /** One key per row; a row that keeps its key keeps its state and its place in view. */
  keyOf(row: T): string
  /** Called again for a row only when its record or this function changes. */
  renderPage(row: T, index: number): ReactElement
  /** Once for each page that comes to rest, also for the first one. */
  onPage?(key: string, index: number): void
  onDragStart?(): void
  /** The pages stand still again. */
  onDragEnd?(): void
  onEnd?(): void
  /** How many pages before the last one `onEnd` comes; 2 when absent. */
  endAt?: number
  refreshing?: boolean
  onRefresh?(): void
  /** Drawn pages beyond the one in view: 1 before it, and this many after it; 2 when absent. */
  drawAhead?: number
  /** `false` while something inside a page is dragged. */
  scrolls?: boolean
  /** Shown in place of the pages when there are none. */
  empty?: ReactElement
  testID?: string
  ref?: Ref<PagesHandle>
}
