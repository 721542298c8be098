import type { ListProps } from './List.types'
import { percentInView, type RowInView, VisibleRows } from './visibleRows'

/** What `ListReporter` needs to know about a list. */
export interface ReportedList
  extends Pick<ListProps<never>, 'endAt' | 'visibleAt' | 'onVisible' | 'onEnd'> {
  data: readonly unknown[]
}

interface Bounds {
  top: number
  bottom: number
}

export interface PlacedRow extends Bounds {
  key: string
}

/** Calls `onVisible` when the rows in view or their order change, and `onEnd` near the end. */
export class ListReporter {
  private endReportedFor: readonly unknown[] | undefined
  private onVisible: ReportedList['onVisible']
  private visibleRows = new VisibleRows((...rows) => this.onVisible?.(...rows))

  /** `rows`: at least those in view, from the top down; `listEnd`: about where the last ends. */
  report(list: ReportedList, viewport: Bounds, rows: readonly PlacedRow[], listEnd: number): void {
    this.onVisible = list.onVisible
    if (list.onVisible) this.reportVisible(list, viewport, rows)
    if (list.onEnd && list.data.length > 0) this.reportEnd(list, viewport, listEnd)
  }

  stop(): void {
    this.visibleRows.end()
  }

  private reportVisible(
    { visibleAt }: ReportedList,
    viewport: Bounds,
    rows: readonly PlacedRow[],
  ): void {
    const { percent, ms } = visibleAt ?? { percent: 60, ms: 120 }
    const inView: RowInView[] = []
    for (const row of rows) {
      const percentVisible = percentInView(row, viewport)
      if (percentVisible >= percent) inView.push({ key: row.key, percent: percentVisible })
    }
    this.visibleRows.update(inView, ms)
  }

  /** `endAt`: how far from the end `onEnd` is called, in heights of the viewport. */
  private reportEnd(
    { data, endAt = 0.5, onEnd }: ReportedList,
    viewport: Bounds,
    listEnd: number,
  ): void {
    if (listEnd - viewport.bottom > endAt * (viewport.bottom - viewport.top))
      this.endReportedFor = undefined
    else if (this.endReportedFor !== data) {
      this.endReportedFor = data
      onEnd?.()
    }
  }
}
