interface Part {
  top: number
  bottom: number
}

/** How much of a row is visible, in percent. A row that fills the whole window counts as 100. */
export function shareInView(row: Part, window: Part): number {
  const shown = Math.min(row.bottom, window.bottom) - Math.max(row.top, window.top)
  const most = Math.min(row.bottom - row.top, window.bottom - window.top)
  return shown > 0 ? Math.round((100 * shown) / most) : 0
}

export interface RowInView {
  key: string
  share: number
}

type Tell = (keys: string[], mostVisibleFirst: string[]) => void

const isSame = (one: string[], other: string[]) =>
  one.length === other.length && one.every((key, at) => key === other[at])

/** Reports the rows that have been in view long enough, whenever they or their order change. */
export class VisibleRows {
  private since = new Map<string, number>()
  private shares = new Map<string, number>()
  private reported: string[] = []
  private reportedByShare: string[] = []
  private timer: ReturnType<typeof setTimeout> | undefined

  constructor(private report: Tell) {}

  /** `rows`: those visible enough at the moment. Each is reported after `waitMs` in view. */
  update(rows: readonly RowInView[], waitMs: number): void {
    const now = Date.now()
    const since = new Map<string, number>()
    for (const { key, share } of rows) {
      since.set(key, this.since.get(key) ?? now)
      this.shares.set(key, share)
    }
    for (const key of this.shares.keys()) if (!since.has(key)) this.shares.delete(key)
    this.since = since
    this.settle(waitMs)
  }

  end(): void {
    clearTimeout(this.timer)
  }

  private settle(waitMs: number): void {
    clearTimeout(this.timer)
    const now = Date.now()
    const due: string[] = []
    let nextIn = Number.POSITIVE_INFINITY
    for (const [key, since] of this.since) {
      const left = since + waitMs - now
      if (left <= 0) due.push(key)
      else nextIn = Math.min(nextIn, left)
    }
    if (nextIn < Number.POSITIVE_INFINITY) {
      this.timer = setTimeout(() => this.settle(waitMs), nextIn)
    }
    const shareOf = (key: string) => this.shares.get(key) ?? 0
    const byShare = [...due].sort((one, other) => shareOf(other) - shareOf(one))
    if (isSame(due, this.reported) && isSame(byShare, this.reportedByShare)) return
    this.reported = due
    this.reportedByShare = byShare
    this.report(due, byShare)
  }
}
