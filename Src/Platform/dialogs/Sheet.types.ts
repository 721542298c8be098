import type { ReactNode, Ref } from 'react'

export interface SheetHandle {
  /** To the height of another step; presses count again a moment later. */
  jumpTo(index: number): void
  /** As if the person had closed it: `onClose` follows once it has slid away. */
  close(): void
}

export interface SheetProps {
  visible: boolean
  /** Once, when the person closed it: by drag, backdrop, back button or Escape. */
  onClose(): void
  /** What a screen reader calls it; its first heading when absent. */
  title?: string
  /** Heights from the lowest to the highest, one or two. */
  stops: `${number}%`[]
  startAt?: number
  /** Under the bar at the top: the sheet can be drawn by it, also while a list fills the rest. */
  header?: ReactNode
  /** How dark the screen behind gets; 0.5 when absent. */
  backdrop?: number
  /** `false` leaves drags on the content to a map or a list inside. */
  dragContent?: boolean
  onStop?(index: number): void
  testID?: string
  ref?: Ref<SheetHandle>
  children: ReactNode
}
