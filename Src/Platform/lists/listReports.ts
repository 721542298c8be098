import type { ListProps } from './List.types'
import { type RowInView, shareInView, VisibleRows } from './visibleRows'

/** What `ListReports` needs to know about a list. */
export interface Reported
  extends Pick<ListProps<never>, 'endAt' | 'visibleAt' | 'onVisible' | 'onEnd'> {
  data: readonly unknown[]
}

interface Part {
  top: number
  bottom: number
}

export interface PlacedRow extends Part {
  key: string
}

/** Calls `onVisible` when the rows in view or their order change, and `onEnd` near the end. */
export class ListReports {
  private endTold: readonly unknown[] | undefined
  private onVisible: Reported['onVisible']
  private visible = new VisibleRows((...rows) => this.onVisible?.(...rows))

  /** `rows`: at least those in view, from the top down; `end`: about where the last row ends. */
  update(list: Reported, window: Part, rows: readonly PlacedRow[], end: number): void {
    this.onVisible = list.onVisible
    if (list.onVisible) this.tellVisible(list, window, rows)
    if (list.onEnd && list.data.length > 0) this.tellEnd(list, window, end)
  }

  stop(): void {
    this.visible.end()
  }

  private tellVisible({ visibleAt }: Reported, window: Part, rows: readonly PlacedRow[]): void {
    const { percent, ms } = visibleAt ?? { percent: 60, ms: 120 }
    const inView: RowInView[] = []
    for (const row of rows) {
      const share = shareInView(row, window)
      if (share >= percent) inView.push({ key: row.key, share })
    }
    this.visible.update(inView, ms)
  }

  private tellEnd({ data, endAt = 0.5, onEnd }: Reported, window: Part, end: number): void {
    if (end - window.bottom > endAt * (window.bottom - window.top)) this.endTold = undefined
    else if (this.endTold !== data) {
      this.endTold = data
      onEnd?.()
    }
  }
}
