import type { ListProps } from './List.types'
import { ListReports, type Reported } from './listReports'
import { FIRST_ROWS, nextSpan, RowHeights, rowsBetween, type Span } from './listWindow'

/** How far beyond the window rows are drawn, in visible lengths. */
const DRAWN_AHEAD = 1

interface ListFacts<T> extends Reported, Pick<ListProps<T>, 'keyOf' | 'typeOf'> {
  data: readonly T[]
  span: Span
}

/** The list on the screen. */
interface ListView {
  /** Nothing while it does not show. */
  scrollTop(): number | undefined
  scrollTo(top: number, animated: boolean): void
  /** Its own height, 0 while it does not show, and where its rows begin. */
  measure(): { height: number; rowsTop: number }
}

interface RowName {
  key: string
  type: string
}

/** A row on the screen. */
export interface RowView extends RowName {
  measure(): number
}

interface SizedRow extends RowName {
  height: number
}

/**
 * Follows a list's scrolling outside React and asks for another drawing only when rows are needed. The
 * rows stand in the normal flow between two spacers, so that rows which turn out taller or shorter than
 * expected move the others without a drawing.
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

  /** After each drawing, before anybody sees it. `place`: puts the spacers there. */
  drawn(facts: ListFacts<T>, place?: () => void): void {
    if (!this.view) return
    const fresh = facts.data !== this.facts?.data
    this.facts = facts
    if (fresh) this.take(facts)
    this.growing = false
    place?.()
    // Without rows nobody asks before the list is laid out: the browser would lay out the whole page for
    // the answer, once more than it has to.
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

  /** How many rows a list begins with. Below what takes a third of the window one mostly fills the rest. */
  get firstRows(): number {
    return this.rowsTop > this.height / 3 ? 1 : FIRST_ROWS
  }

  /** What stands above the rows has left the window. */
  get isBelowHeader(): boolean {
    return this.scrollTop > 0 && this.scrollTop >= this.rowsTop
  }

  /** The room that the rows above and below these ones take. */
  spaceAround({ first, end }: Span): { above: number; below: number } {
    const { tops } = this
    const total = tops[tops.length - 1] ?? 0
    return { above: tops[first] ?? 0, below: total - (tops[end] ?? total) }
  }

  toTop(animated: boolean): void {
    const { view } = this
    if (!view) return
    // A long way would only draw rows that are seen for a moment.
    const near = 1.5 * this.height
    if (animated && (view.scrollTop() ?? 0) > 2 * this.height) view.scrollTo(near, false)
    if (animated) requestAnimationFrame(() => view.scrollTo(0, true))
    else view.scrollTo(0, false)
  }

  /** The list, what stands above its rows or some of these may have another height now. */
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
      // One post, or a few short rows: each drawing costs as much as some of them.
      step: Math.ceil((height / 3) * (this.keys.length / (tops[this.keys.length] || 1))),
    })
  }

  /** What follows from where the list is now. */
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
