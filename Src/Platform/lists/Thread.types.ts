import type { ReactElement, Ref } from 'react'

export interface ThreadHandle {
  scrollToNewest(animated: boolean): void
  scrollToIndex(index: number, animated: boolean): void
}

/** Rows from the bottom up, as in a conversation. */
export interface ThreadProps<T> {
  /** The newest first: the first row stands at the bottom. */
  data: readonly T[]
  keyOf(row: T): string
  /** Called again for a rendered row only if its record, its index or this function changes. */
  renderItem(row: T, index: number): ReactElement
  /** Above the oldest row. */
  top?: ReactElement
  /** Below the newest row. */
  bottom?: ReactElement
  /** Shown in place of the rows when there are none. */
  empty?: ReactElement
  /** Called near the oldest row, to load older ones. Adding them keeps the scroll position. */
  onEnd?(): void
  /** How far from the oldest row `onEnd` is called, in visible heights; 0.5 when absent. */
  endAt?: number
  /** Called when the list is scrolled to its bottom or away from it. */
  onAtNewest?(atNewest: boolean): void
  /** The person, not the app, scrolls. Browsers call it again and again during one scroll. */
  onDragStart?(): void
  testID?: string
  ref?: Ref<ThreadHandle>
}
