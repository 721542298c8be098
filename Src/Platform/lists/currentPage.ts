import { VisibleRows } from './visibleRows'

const SHARE = 0.75
/** A little over a half, so that two pages that are equally visible do not alternate. */
const NEAR_SHARE = 0.55
const WAIT_MS = 150

interface Pages {
  keys: readonly string[]
  onPage?(key: string, index: number): void
  onNear?(key: string): void
  onEnd?(): void
  endAt: number
}

/** Reports which page is in view and, once for each new list of pages, that its end is near. */
export class CurrentPage {
  private pages: Pages = { keys: [], endAt: 0 }
  private endTold: readonly string[] | undefined
  private near: string | undefined
  private shown: string | undefined
  private reported = -1
  private visible = new VisibleRows(([key]) => {
    if (key === undefined) return
    if (key !== this.shown) this.reported = -1
    this.shown = key
    this.report()
  })

  /** `place`: the scroll position in pages; 1.5 is halfway between the second and the third. */
  update(pages: Pages, place: number): void {
    this.pages = pages
    this.report()
    const index = Math.round(place)
    const key = pages.keys[index]
    const share = 1 - Math.abs(place - index)
    if (key !== undefined && key !== this.near && share >= NEAR_SHARE) {
      this.near = key
      pages.onNear?.(key)
    }
    const isShown = key !== undefined && share >= SHARE
    this.visible.update(isShown ? [{ key, share: 100 }] : [], WAIT_MS)
    const isEnding = pages.keys.length > 0 && index >= pages.keys.length - 1 - pages.endAt
    if (!isEnding || this.endTold === pages.keys) return
    this.endTold = pages.keys
    pages.onEnd?.()
  }

  private report(): void {
    if (this.shown === undefined) return
    const index = this.pages.keys.indexOf(this.shown)
    if (index < 0 || index === this.reported) return
    this.reported = index
    this.pages.onPage?.(this.shown, index)
  }

  end(): void {
    this.visible.end()
  }
}
