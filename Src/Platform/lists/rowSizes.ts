import type { ListEngine, RowView } from './listEngine'

/** Tells the `ListEngine` when the list, its header or a row changes size. */
export class RowSizes {
  private observer: ResizeObserver | undefined
  private rows = new Map<Element, RowView>()

  constructor(private engine: Pick<ListEngine<unknown>, 'resized'>) {}

  observe(element: Element, row?: RowView): () => void {
    if (row) this.rows.set(element, row)
    this.observer ??= new ResizeObserver((entries) => this.report(entries))
    this.observer.observe(element)
    return () => {
      this.rows.delete(element)
      this.observer?.unobserve(element)
    }
  }

  private report(entries: ResizeObserverEntry[]): void {
    this.engine.resized(
      entries.flatMap(({ target, borderBoxSize }) => {
        const row = this.rows.get(target)
        return row ? { ...row, height: borderBoxSize[0]?.blockSize ?? 0 } : []
      }),
    )
  }
}
