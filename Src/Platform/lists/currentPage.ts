import { VisibleRows } from './visibleRows'

const SHOWN_SHARE = 0.75
/** A little over a half, so that two pages that are equally visible do not alternate. */
const HALF_VISIBLE_SHARE = 0.55
const SHOWN_DELAY_MS = 150

interface PageList {
  keys: readonly string[]
  onPage?(key: string, index: number): void
  onHalfVisible?(key: string): void
  onEnd?(): void
  maxPagesLeft: number
}

/** Reports which page is in view and, once for each new list of pages, that its end is near. */
export class PageTracker {
  private pages: PageList = { keys: [], maxPagesLeft: 0 }
  private endReportedFor: readonly string[] | undefined
  private halfVisibleKey: string | undefined
  private shownKey: string | undefined
  private reportedIndex = -1
  private visibleRows = new VisibleRows(([key]) => {
    if (key === undefined) return
    if (key !== this.shownKey) this.reportedIndex = -1
    this.shownKey = key
    this.reportPage()
  })

  /** `position`: the scroll position in pages; 1.5 is halfway between the second and the third. */
  update(pages: PageList, position: number): void {
    this.pages = pages
    // The page in view may have a new index.
    this.reportPage()
    const index = Math.round(position)
    const key = pages.keys[index]
    const visibleShare = 1 - Math.abs(position - index)
    if (key !== undefined && key !== this.halfVisibleKey && visibleShare >= HALF_VISIBLE_SHARE) {
      this.halfVisibleKey = key
      pages.onHalfVisible?.(key)
    }
    const isShown = key !== undefined && visibleShare >= SHOWN_SHARE
    this.visibleRows.update(isShown ? [{ key, percent: 100 }] : [], SHOWN_DELAY_MS)
    const isNearEnd = pages.keys.length > 0 && index >= pages.keys.length - 1 - pages.maxPagesLeft
    if (!isNearEnd || this.endReportedFor === pages.keys) return
    this.endReportedFor = pages.keys
    pages.onEnd?.()
  }

  private reportPage(): void {
    if (this.shownKey === undefined) return
    const index = this.pages.keys.indexOf(this.shownKey)
    if (index < 0 || index === this.reportedIndex) return
    this.reportedIndex = index
    this.pages.onPage?.(this.shownKey, index)
  }

  stop(): void {
    this.visibleRows.end()
  }
}
