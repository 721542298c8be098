import { nextSpan, RowHeights, rowsBetween, type Span } from './listWindow'
import { type RowInView, shareInView, VisibleRows } from './visibleRows'

export interface ListFacts<T> {
  data: readonly T[]
  keyOf(row: T): string
  typeOf?(row: T): string
  span: Span
  drawAhead: number
  visibleAt: { percent: number; ms: number }
  endAt: number
  onVisible?(keys: string[], mostVisibleFirst: string[]): void
  onEnd?(): void
}

interface Parts {
  list: HTMLElement
  header: HTMLElement
  above: HTMLElement
  below: HTMLElement
}

/**
 * Follows a list's scrolling outside React and asks for another drawing only when rows are needed
 * or have gone far away. The rows stand in the normal flow between two spacers, so the browser
 * itself keeps the rows in view in place when others turn out taller or shorter than expected. That
 * needs the rows to be direct children of the list: a common parent would be what it keeps in place.
 */
export class ListEngine<T> {
  private facts: ListFacts<T> | undefined
  private parts: Parts | undefined
  private keys: string[] = []
  private types: string[] = []
  private tops = new Float64Array(1)
  private heights = new RowHeights()
  private sizes: ResizeObserver | undefined
  private elements = new Map<Element, { key: string; type: string }>()
  private height = 0
  private rowsTop = 0
  private scrollTop = 0
  private down = true
  private unsure = true
  private growing = false
  private frame = 0
  private endTold: readonly T[] | undefined
  private visible = new VisibleRows((...rows) => this.facts?.onVisible?.(...rows))

  constructor(private draw: (data: readonly T[], span: Span, urgent: boolean) => void) {}

  attach(parts: Parts): () => void {
    this.parts = parts
    const scrolled = () => this.work()
    parts.list.addEventListener('scroll', scrolled, { passive: true })
    this.observe(parts.list)
    this.observe(parts.header)
    return () => {
      parts.list.removeEventListener('scroll', scrolled)
      cancelAnimationFrame(this.frame)
      this.sizes?.disconnect()
      this.sizes = undefined
      this.visible.end()
      this.parts = undefined
    }
  }

  watch(element: Element, key: string, type: string): () => void {
    this.elements.set(element, { key, type })
    this.observe(element)
    return () => {
      this.elements.delete(element)
      this.sizes?.unobserve(element)
    }
  }

  /** After each drawing, before the browser paints it. */
  drawn(facts: ListFacts<T>): void {
    const { parts } = this
    if (!parts) return
    const fresh = facts.data !== this.facts?.data
    this.facts = facts
    if (fresh) this.take(facts)
    this.growing = false
    this.placeSpacers(parts, facts.span)
    if (this.unsure) {
      this.unsure = false
      this.measure(parts)
      const next = this.next()
      if (next?.urgent) {
        this.unsure = true
        this.draw(facts.data, next.span, true)
        return
      }
    }
    this.workSoon()
  }

  toTop(animated: boolean): void {
    this.go(() => 0, animated)
  }

  toIndex(index: number, animated: boolean): void {
    this.go(() => this.rowsTop + (this.tops[index] ?? 0), animated)
  }

  private go(place: () => number, animated: boolean): void {
    const list = this.parts?.list
    if (!list) return
    const way = place() - list.scrollTop
    if (!animated) {
      list.scrollTo({ top: place(), behavior: 'instant' })
      this.correct(place, 3)
      return
    }
    // A long way would only draw rows that are seen for a moment.
    if (Math.abs(way) > 2 * this.height) {
      list.scrollTo({ top: place() - Math.sign(way) * 1.5 * this.height, behavior: 'instant' })
    }
    requestAnimationFrame(() => list.scrollTo({ top: place(), behavior: 'smooth' }))
  }

  /** Rows drawn on the way there may turn out taller or shorter than expected. */
  private correct(place: () => number, frames: number): void {
    requestAnimationFrame(() => {
      const list = this.parts?.list
      if (!list) return
      if (Math.abs(list.scrollTop - place()) > 1) {
        list.scrollTo({ top: place(), behavior: 'instant' })
      }
      if (frames > 1) this.correct(place, frames - 1)
    })
  }

  private observe(element: Element): void {
    this.sizes ??= new ResizeObserver((entries) => this.resized(entries))
    this.sizes.observe(element)
  }

  private resized(entries: ResizeObserverEntry[]): void {
    const { parts } = this
    if (!parts || parts.list.clientHeight === 0) return
    for (const { target, borderBoxSize } of entries) {
      const row = this.elements.get(target)
      if (row) this.heights.set(row.key, row.type, borderBoxSize[0]?.blockSize ?? 0)
    }
    this.height = parts.list.clientHeight
    this.rowsTop = parts.above.offsetTop
    this.layOut()
    this.workSoon()
  }

  private take({ data, keyOf, typeOf }: ListFacts<T>): void {
    this.keys = data.map(keyOf)
    this.types = typeOf ? data.map(typeOf) : []
    this.unsure = true
    this.layOut()
  }

  private layOut(): void {
    const { keys } = this
    const above = this.facts?.span.first ?? 0
    if (this.tops.length !== keys.length + 1) this.tops = new Float64Array(keys.length + 1)
    let top = 0
    keys.forEach((key, index) => {
      this.tops[index] = top
      top += this.heights.get(key, this.types[index] ?? '', index < above)
    })
    this.tops[keys.length] = top
  }

  private placeSpacers({ above, below }: Parts, { first, end }: Span): void {
    const { tops } = this
    const total = tops[tops.length - 1] ?? 0
    above.style.height = `${tops[first] ?? 0}px`
    below.style.height = `${total - (tops[end] ?? total)}px`
  }

  private measure({ list, above }: Parts): void {
    this.height = list.clientHeight
    if (this.height === 0) return
    this.rowsTop = above.offsetTop
    for (const [element, { key, type }] of this.elements) {
      if (!this.heights.has(key)) {
        this.heights.set(key, type, (element as HTMLElement).offsetHeight)
      }
    }
    this.layOut()
  }

  private workSoon(): void {
    cancelAnimationFrame(this.frame)
    this.frame = requestAnimationFrame(() => this.work())
  }

  private next() {
    const { facts, parts, height, tops } = this
    if (!facts || !parts || height === 0 || this.keys.length === 0) return null
    const { scrollTop } = parts.list
    if (scrollTop !== this.scrollTop) this.down = scrollTop > this.scrollTop
    this.scrollTop = scrollTop
    const top = scrollTop - this.rowsTop
    const around = (lengths: number) =>
      rowsBetween(tops, top - lengths * height + 1, top + (1 + lengths) * height - 1)
    return nextSpan(facts.span, {
      shown: around(0),
      wanted: around(facts.drawAhead),
      kept: around(facts.drawAhead + 1),
      down: this.down,
    })
  }

  private work(): void {
    const { facts } = this
    if (!facts) return
    const next = this.next()
    if (next && (next.urgent || !this.growing)) {
      this.unsure = next.urgent
      this.growing = true
      this.draw(facts.data, next.span, next.urgent)
    }
    this.tellVisible(facts)
    this.tellEnd(facts)
  }

  private tellVisible({ onVisible, visibleAt }: ListFacts<T>): void {
    if (!onVisible || this.height === 0) return
    const top = this.scrollTop - this.rowsTop
    const window = { top, bottom: top + this.height }
    const inView: RowInView[] = []
    const { first, end } = rowsBetween(this.tops, window.top, window.bottom)
    for (let index = first; index < end; index++) {
      const row = { top: this.tops[index] ?? 0, bottom: this.tops[index + 1] ?? 0 }
      const key = this.keys[index]
      const share = shareInView(row, window)
      if (key !== undefined && share >= visibleAt.percent) inView.push({ key, share })
    }
    this.visible.update(inView, visibleAt.ms)
  }

  private tellEnd({ data, endAt, onEnd }: ListFacts<T>): void {
    if (!onEnd || this.height === 0 || data.length === 0) return
    const left = this.rowsTop + (this.tops[data.length] ?? 0) - this.scrollTop - this.height
    if (left > endAt * this.height) this.endTold = undefined
    else if (this.endTold !== data) {
      this.endTold = data
      onEnd()
    }
  }
}
