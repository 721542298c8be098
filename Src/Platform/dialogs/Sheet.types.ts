import type { ReactNode, Ref } from 'react'

export interface SheetHandle {
  /**
   * Moves the sheet to another of its `heights`. Call it when the content is replaced: presses are
   * ignored for a moment, so that a double tap does not hit the new content.
   */
  jumpTo(index: number): void
  /** Closes the sheet as if the person had done so: `onClose` is called once it has slid away. */
  close(): void
}

export interface SheetProps {
  visible: boolean
  /** Called once the sheet has closed while `visible` is still true, for example after a drag. */
  onClose(): void
  /** The name for screen readers. When absent, a browser uses the first heading. */
  title?: string
  /** One or two heights that the sheet can have, the smallest first. */
  heights: `${number}%`[]
  startIndex?: number
  /** Shown below the handle. The sheet can be dragged by it, even if a list fills the rest. */
  header?: ReactNode
  /** How dark the screen behind gets; 0.5 when absent. */
  backdrop?: number
  /** `false`: dragging the content moves a map or list in it, and not the sheet. */
  dragContent?: boolean
  onHeightChange?(index: number): void
  testID?: string
  ref?: Ref<SheetHandle>
  /**
   * Stays mounted until the sheet has slid away. Content that keeps something of its own needs a
   * new `key` for each opening, and after an `await` must check that it is still mounted.
   */
  children: ReactNode
}
