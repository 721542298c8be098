interface Bounds {
  top: number
  bottom: number
}

/** How much of a row is visible, in percent. A row that fills the whole window counts as 100. */
export function percentInView(row: Bounds, viewport: Bounds): number {
  const visibleHeight = Math.min(row.bottom, viewport.bottom) - Math.max(row.top, viewport.top)
  const maxHeight = Math.min(row.bottom - row.top, viewport.bottom - viewport.top)
  return visibleHeight > 0 ? Math.round((100 * visibleHeight) / maxHeight) : 0
}

export interface RowInView {
  key: string
  percent: number
}

type ReportVisible = (keys: string[], mostVisibleFirst: string[]) => void

const isSame = (a: string[], b: string[]) =>
  a.length === b.length && a.every((key, i) => key === b[i])

/** Reports the rows that have been in view long enough, whenever they or their order change. */
export class VisibleRows {
  private visibleSince = new Map<string, number>()
  private percents = new Map<string, number>()
  private reported: string[] = []
  private reportedByPercent: string[] = []
  private timer: ReturnType<typeof setTimeout> | undefined

  constructor(private report: ReportVisible) {}

  /** `rows`: those visible enough at the moment. Each is reported after `waitMs` in view. */
  update(rows: readonly RowInView[], waitMs: number): void {
    const now = Date.now()
    const visibleSince = new Map<string, number>()
    for (const { key, percent } of rows) {
      visibleSince.set(key, this.visibleSince.get(key) ?? now)
      this.percents.set(key, percent)
    }
    for (const key of this.percents.keys()) if (!visibleSince.has(key)) this.percents.delete(key)
    this.visibleSince = visibleSince
    this.reportDueRows(waitMs)
  }

  end(): void {
    clearTimeout(this.timer)
  }

  private reportDueRows(waitMs: number): void {
    clearTimeout(this.timer)
    const now = Date.now()
    const dueKeys: string[] = []
    let nextMs = Number.POSITIVE_INFINITY
    for (const [key, since] of this.visibleSince) {
      const remainingMs = since + waitMs - now
      if (remainingMs <= 0) dueKeys.push(key)
      else nextMs = Math.min(nextMs, remainingMs)
    }
    if (nextMs < Number.POSITIVE_INFINITY) {
      this.timer = setTimeout(() => this.reportDueRows(waitMs), nextMs)
    }
    const percentOf = (key: string) => this.percents.get(key) ?? 0
    const mostVisibleFirst = [...dueKeys].sort((a, b) => percentOf(b) - percentOf(a))
    if (isSame(dueKeys, this.reported) && isSame(mostVisibleFirst, this.reportedByPercent)) return
    this.reported = dueKeys
    this.reportedByPercent = mostVisibleFirst
    this.report(dueKeys, mostVisibleFirst)
  }
}
