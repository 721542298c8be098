import type { ListProps } from './List.types'
import { ListReports, type Reported } from './listReports'
import { FIRST_ROWS, nextSpan, RowHeights, rowsBetween, type Span } from './listWindow'

/** How far above and below the visible part rows are rendered, in heights of that part. */
const DRAWN_AHEAD = 1

interface ListFacts<T> extends Reported, Pick<ListProps<T>, 'keyOf' | 'typeOf'> {
  data: readonly T[]
  span: Span
}

/** The list's element on the page. */
interface ListView {
  /** `undefined` while the list is hidden. */
  scrollTop(): number | undefined
  scrollTo(top: number, animated: boolean): void
  /** The list's height, 0 while it is hidden, and where its rows begin. */
  measure(): { height: number; rowsTop: number }
}

interface RowName {
  key: string
  type: string
}

/** The element of a rendered row. */
export interface RowView extends RowName {
  measure(): number
}

interface SizedRow extends RowName {
  height: number
}

/**
 * Decides which rows of a list in the browser are rendered. It follows the scrolling outside React
 * and asks for a render only when rows are missing. The rows are between two spacers in the normal
 * layout, so a row that is taller or shorter than expected moves the others without a render.
 */
export class ListEngine<T> {
  private facts: ListFacts<T> | undefined
  private view: ListView | undefined
  private data: readonly T[] = []
  private keys: string[] = []
  private types: string[] = []
  private tops = new Float64Array(1)
  private heights = new RowHeights()
  private rows = new Set<RowView>()
  private height = 0
  private rowsTop = 0
  private scrollTop = 0
  private down = true
  private unsure = true
  private growing = false
  private frame = 0
  private reports = new ListReports()

  constructor(private draw: (data: readonly T[], span: Span, urgent: boolean) => void) {}

  attach(view: ListView): () => void {
    this.view = view
    return () => {
      cancelAnimationFrame(this.frame)
      this.reports.stop()
      this.view = undefined
    }
  }

  watch(row: RowView): () => void {
    this.rows.add(row)
    return () => void this.rows.delete(row)
  }

  /** Called after each render, before the browser paints. `place` sizes the two spacers. */
  drawn(facts: ListFacts<T>, place?: () => void): void {
    if (!this.view) return
    const fresh = facts.data !== this.facts?.data
    this.facts = facts
    if (fresh) this.take(facts)
    this.growing = false
    place?.()
    // An empty list is not measured: that would make the browser lay out the page twice.
    if (this.unsure && this.keys.length > 0) {
      this.unsure = false
      this.measure(this.view)
      const next = this.next()
      if (next?.urgent) {
        this.unsure = true
        this.draw(facts.data, next.span, true)
        return
      }
    }
    this.workSoon()
  }

  /** How many rows to render first. Below a tall header, one usually fills the rest of the view. */
  get firstRows(): number {
    return this.rowsTop > this.height / 3 ? 1 : FIRST_ROWS
  }

  /** The header is scrolled out of view. */
  get isBelowHeader(): boolean {
    return this.scrollTop > 0 && this.scrollTop >= this.rowsTop
  }

  /** The heights of all rows above and of all rows below `span`, for the two spacers. */
  spaceAround({ first, end }: Span): { above: number; below: number } {
    const { tops } = this
    const total = tops[tops.length - 1] ?? 0
    return { above: tops[first] ?? 0, below: total - (tops[end] ?? total) }
  }

  toTop(animated: boolean): void {
    const { view } = this
    if (!view) return
    // From far down, jumps near the top first, or it would render rows that only fly past.
    const near = 1.5 * this.height
    if (animated && (view.scrollTop() ?? 0) > 2 * this.height) view.scrollTo(near, false)
    if (animated) requestAnimationFrame(() => view.scrollTo(0, true))
    else view.scrollTo(0, false)
  }

  /** Called when the height of the list, its header or some of its rows may have changed. */
  resized(rows: readonly SizedRow[] = []): void {
    if (!this.view) return
    const { height, rowsTop } = this.view.measure()
    if (height === 0) return
    this.height = height
    this.rowsTop = rowsTop
    for (const { key, type, height } of rows) this.heights.set(key, type, height)
    this.layOut()
    this.workSoon()
  }

  private take({ data, keyOf, typeOf }: ListFacts<T>): void {
    const { data: before, keys, types } = this
    this.keys = data.map((row, at) => (row === before[at] && keys[at]) || keyOf(row))
    this.types = typeOf
      ? data.map((row, at) => (row === before[at] && types[at]) || typeOf(row))
      : []
    this.data = data
    this.unsure = true
    this.layOut()
  }

  private layOut(): void {
    const { keys } = this
    const above = this.facts?.span.first ?? 0
    if (this.tops.length !== keys.length + 1) this.tops = new Float64Array(keys.length + 1)
    let top = 0
    for (let index = 0; index < keys.length; index++) {
      this.tops[index] = top
      top += this.heights.get(keys[index] ?? '', this.types[index] ?? '', index < above)
    }
    this.tops[keys.length] = top
  }

  private measure(view: ListView): void {
    const { height, rowsTop } = view.measure()
    this.height = height
    if (height === 0) return
    this.rowsTop = rowsTop
    for (const row of this.rows) {
      if (!this.heights.has(row.key)) this.heights.set(row.key, row.type, row.measure())
    }
    this.layOut()
  }

  private workSoon(): void {
    cancelAnimationFrame(this.frame)
    this.frame = requestAnimationFrame(() => this.work())
  }

  private next() {
    const { facts, view, height, tops } = this
    if (!facts || !view || height === 0 || this.keys.length === 0) return null
    const scrollTop = view.scrollTop()
    if (scrollTop === undefined) {
      this.height = 0
      return null
    }
    if (scrollTop !== this.scrollTop) this.down = scrollTop > this.scrollTop
    this.scrollTop = scrollTop
    const top = scrollTop - this.rowsTop
    const around = (lengths: number) =>
      rowsBetween(tops, top - lengths * height + 1, top + (1 + lengths) * height - 1)
    return nextSpan(facts.span, {
      shown: around(0),
      wanted: around(DRAWN_AHEAD),
      kept: around(DRAWN_AHEAD + 1),
      down: this.down,
      // Fills a third of the window per render, with one post or several short rows: rendering
      // short rows one by one would cost more.
      step: Math.ceil((height / 3) * (this.keys.length / (tops[this.keys.length] || 1))),
    })
  }

  /** Asks for missing rows and reports those in view, for the current scroll position. */
  work(): void {
    const { facts } = this
    if (!facts) return
    const next = this.next()
    if (next && (next.urgent || !this.growing)) {
      this.unsure = next.urgent
      this.growing = true
      this.draw(facts.data, next.span, next.urgent)
    }
    this.report(facts)
  }

  private report(facts: ListFacts<T>): void {
    if (this.height === 0) return
    const top = this.scrollTop - this.rowsTop
    const window = { top, bottom: top + this.height }
    const { first, end } = rowsBetween(this.tops, window.top, window.bottom)
    const rows = this.keys.slice(first, end).map((key, at) => ({
      key,
      top: this.tops[first + at] ?? 0,
      bottom: this.tops[first + at + 1] ?? 0,
    }))
    this.reports.update(facts, window, rows, this.tops[this.keys.length] ?? 0)
  }
}
