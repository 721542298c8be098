interface Part {
  top: number
  bottom: number
}

/** Whether that much of a row shows. One taller than the window can never show all of itself. */
export function showsEnough(row: Part, window: Part, percent: number): boolean {
  const shown = Math.min(row.bottom, window.bottom) - Math.max(row.top, window.top)
  const most = Math.min(row.bottom - row.top, window.bottom - window.top)
  return shown > 0 && shown * 100 >= percent * most
}

/** Tells which rows have been in view long enough, each time that changes. */
export class VisibleRows {
  private since = new Map<string, number>()
  private told: string[] = []
  private timer: ReturnType<typeof setTimeout> | undefined

  constructor(private tell: (keys: string[]) => void) {}

  /** The keys of the rows that show enough of themselves now. */
  update(keys: readonly string[], waitMs: number): void {
    const now = Date.now()
    const since = new Map<string, number>()
    for (const key of keys) since.set(key, this.since.get(key) ?? now)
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
    if (due.length === this.told.length && due.every((key, at) => key === this.told[at])) return
    this.told = due
    this.tell(due)
  }
}
