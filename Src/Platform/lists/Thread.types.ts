import type { ReactElement, Ref } from 'react'

export interface ThreadHandle {
  toNewest(animated: boolean): void
  toIndex(index: number, animated: boolean): void
}

/** Rows from the bottom up, as in a conversation. */
export interface ThreadProps<T> {
  /** The newest first: the first row stands at the bottom. */
  data: readonly T[]
  keyOf(row: T): string
  /** Called again for a row only when its record, its index or this function changes. */
  renderItem(row: T, index: number): ReactElement
  /** Above the oldest row. */
  top?: ReactElement
  /** Below the newest row. */
  bottom?: ReactElement
  /** Shown in place of the rows when there are none. */
  empty?: ReactElement
  /** Time for older rows, which then come without moving what is read. */
  onEnd?(): void
  /** How near the oldest row `onEnd` comes, in visible lengths; 0.5 when absent. */
  endAt?: number
  /** Whether the newest row is in view, each time it changes. */
  onAtNewest?(atNewest: boolean): void
  /** The person scrolls. */
  onDragStart?(): void
  testID?: string
  ref?: Ref<ThreadHandle>
}
