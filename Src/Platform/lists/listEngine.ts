import type { ListProps } from './List.types'
import { ListReporter, type ReportedList } from './listReports'
import { INITIAL_ROWS, nextRange, RowHeights, type RowRange, rowsBetween } from './listWindow'

/** How far above and below the visible part rows are rendered, in heights of that part. */
const RENDER_AHEAD = 1

interface ListState<T> extends ReportedList, Pick<ListProps<T>, 'keyOf' | 'typeOf'> {
  data: readonly T[]
  range: RowRange
}

/** The list's element on the page. */
interface ListView {
  /** `undefined` while the list is hidden. */
  scrollTop(): number | undefined
  scrollTo(top: number, animated: boolean): void
  /** The list's height, 0 while it is hidden, and where its rows begin. */
  measure(): { height: number; rowsTop: number }
}

interface KeyedRow {
  key: string
  type: string
}

/** The element of a rendered row. */
export interface RowView extends KeyedRow {
  measure(): number
}

interface SizedRow extends KeyedRow {
  height: number
}

/**
 * Decides which rows of a list in the browser are rendered. It follows the scrolling outside React
 * and asks for a render only when rows are missing. The rows are between two spacers in the normal
 * layout, so a row that is taller or shorter than expected moves the others without a render.
 */
export class ListEngine<T> {
  private list: ListState<T> | undefined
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
  private isScrollingDown = true
  private needsMeasuring = true
  private isRendering = false
  private frame = 0
  private reporter = new ListReporter()

  constructor(
    private requestRender: (data: readonly T[], range: RowRange, urgent: boolean) => void,
  ) {}

  attach(view: ListView): () => void {
    this.view = view
    return () => {
      cancelAnimationFrame(this.frame)
      this.reporter.stop()
      this.view = undefined
    }
  }

  addRow(row: RowView): () => void {
    this.rows.add(row)
    return () => void this.rows.delete(row)
  }

  /**
   * Called after each render, before the browser paints. `sizeSpacers` sets the heights of the
   * spacers above and below the rows.
   */
  onRender(list: ListState<T>, sizeSpacers?: () => void): void {
    if (!this.view) return
    const hasNewData = list.data !== this.list?.data
    this.list = list
    if (hasNewData) this.setData(list)
    this.isRendering = false
    sizeSpacers?.()
    // An empty list is not measured: that would make the browser lay out the page twice.
    if (this.needsMeasuring && this.keys.length > 0) {
      this.needsMeasuring = false
      this.measure(this.view)
      const nextRender = this.planRender()
      if (nextRender?.urgent) {
        this.needsMeasuring = true
        this.requestRender(list.data, nextRender.range, true)
        return
      }
    }
    this.scheduleUpdate()
  }

  /** How many rows to render first. Below a tall header, one usually fills the rest of the view. */
  get firstRows(): number {
    return this.rowsTop > this.height / 3 ? 1 : INITIAL_ROWS
  }

  /** The header is scrolled out of view. */
  get isBelowHeader(): boolean {
    return this.scrollTop > 0 && this.scrollTop >= this.rowsTop
  }

  /** The heights of all rows above and of all rows below the range, for the two spacers. */
  spaceAround({ first, end }: RowRange): { above: number; below: number } {
    const { tops } = this
    const total = tops[tops.length - 1] ?? 0
    return { above: tops[first] ?? 0, below: total - (tops[end] ?? total) }
  }

  scrollToTop(animated: boolean): void {
    const { view } = this
    if (!view) return
    // From far down, jumps near the top first, or it would render rows that only fly past.
    const nearTop = 1.5 * this.height
    if (animated && (view.scrollTop() ?? 0) > 2 * this.height) view.scrollTo(nearTop, false)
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
    this.updateTops()
    this.scheduleUpdate()
  }

  private setData({ data, keyOf, typeOf }: ListState<T>): void {
    const { data: previousData, keys, types } = this
    this.keys = data.map((row, i) => (row === previousData[i] && keys[i]) || keyOf(row))
    this.types = typeOf
      ? data.map((row, i) => (row === previousData[i] && types[i]) || typeOf(row))
      : []
    this.data = data
    this.needsMeasuring = true
    this.updateTops()
  }

  private updateTops(): void {
    const { keys } = this
    const firstRendered = this.list?.range.first ?? 0
    if (this.tops.length !== keys.length + 1) this.tops = new Float64Array(keys.length + 1)
    let top = 0
    // Rows above the rendered ones keep their estimates, or the rows in view would move.
    for (let index = 0; index < keys.length; index++) {
      this.tops[index] = top
      top += this.heights.get(keys[index] ?? '', this.types[index] ?? '', index < firstRendered)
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
    this.updateTops()
  }

  private scheduleUpdate(): void {
    cancelAnimationFrame(this.frame)
    this.frame = requestAnimationFrame(() => this.update())
  }

  private planRender() {
    const { list, view, height, tops } = this
    if (!list || !view || height === 0 || this.keys.length === 0) return null
    const scrollTop = view.scrollTop()
    if (scrollTop === undefined) {
      this.height = 0
      return null
    }
    if (scrollTop !== this.scrollTop) this.isScrollingDown = scrollTop > this.scrollTop
    this.scrollTop = scrollTop
    const top = scrollTop - this.rowsTop
    const rowsWithin = (extraHeights: number) =>
      rowsBetween(tops, top - extraHeights * height + 1, top + (1 + extraHeights) * height - 1)
    return nextRange(list.range, {
      visible: rowsWithin(0),
      target: rowsWithin(RENDER_AHEAD),
      keepWithin: rowsWithin(RENDER_AHEAD + 1),
      isScrollingDown: this.isScrollingDown,
      // Fills a third of the window per render, with one post or several short rows: rendering
      // short rows one by one would cost more.
      batchSize: Math.ceil((height / 3) * (this.keys.length / (tops[this.keys.length] || 1))),
    })
  }

  /** Asks for missing rows and reports those in view, for the current scroll position. */
  update(): void {
    const { list } = this
    if (!list) return
    const nextRender = this.planRender()
    if (nextRender && (nextRender.urgent || !this.isRendering)) {
      // Rows needed at once are measured as soon as they are rendered: more may fit in view.
      this.needsMeasuring = nextRender.urgent
      this.isRendering = true
      this.requestRender(list.data, nextRender.range, nextRender.urgent)
    }
    this.reportRowsInView(list)
  }

  private reportRowsInView(list: ListState<T>): void {
    if (this.height === 0) return
    const top = this.scrollTop - this.rowsTop
    const viewport = { top, bottom: top + this.height }
    const { first, end } = rowsBetween(this.tops, viewport.top, viewport.bottom)
    const rows = this.keys.slice(first, end).map((key, i) => ({
      key,
      top: this.tops[first + i] ?? 0,
      bottom: this.tops[first + i + 1] ?? 0,
    }))
    this.reporter.report(list, viewport, rows, this.tops[this.keys.length] ?? 0)
  }
}
