/** Pixels per point. */
const PIXELS_PER_POINT = 2

/** Assumed height of a row that has none in its style: that of a post with a photo. */
const DEFAULT_HEIGHT = 500

/** The height in a view's style, or that of its only child; otherwise an assumed one. */
function estimateHeight({ height, minHeight = 0, isText, children }) {
  // Android treats a negative height as 0.
  if (height !== undefined) return Math.max(0, height)
  if (children.length === 1) return Math.max(minHeight, estimateHeight(children[0]))
  return isText || children.length > 0 ? DEFAULT_HEIGHT : minHeight
}

/**
 * @typedef {object} Row
 * @property {unknown} view
 * @property {string} [name]
 * @property {number} top
 * @property {number} height
 */

/** Simulates Android's scroll view, for the lists in unit tests and on the simulated phone. */
class Scroller {
  top = 0
  /** False on a hidden or covered screen: Android then does not keep rows in place. */
  isInWindow = true
  /** @type {Row[]} */
  rows = []
  #end = 0
  #told = new Map()
  #hasMoved = false

  /** @param {{ width: number, height: number }} window */
  constructor({ width, height }) {
    this.width = width
    this.height = height
  }

  /**
   * Lays out the rows, at their `top` or one below the other. A row needs a `view` as its key, and
   * the properties that `estimateHeight` reads. With `maintainVisibleContentPosition`, the first visible
   * row from `minIndexForVisible` on keeps its place on the screen. Within
   * `autoscrollToTopThreshold` of its top, the list scrolls to the top instead. With
   * `removeClippedSubviews`, `minIndexForVisible` counts only visible rows.
   */
  layOut(
    newRows,
    { maintainVisibleContentPosition: keepPosition, removeClippedSubviews: skipsHidden },
  ) {
    const countedRows = skipsHidden ? this.rows.filter((row) => this.#isInView(row)) : this.rows
    const anchorCandidates =
      keepPosition && this.isInWindow ? countedRows.slice(keepPosition.minIndexForVisible) : []
    const anchor = anchorCandidates.find((row) => this.#isInView(row)) ?? anchorCandidates.at(-1)
    this.#end = 0
    this.rows = newRows.map((row) => {
      const [top, height] = [row.top ?? this.#end, estimateHeight(row)]
      this.#end = top + height
      return { view: row.view, name: row.name, top, height }
    })
    const newAnchor = anchor && this.rows.find(({ view }) => view === anchor.view)
    const anchorShift = newAnchor ? newAnchor.top - anchor.top : 0
    const scrollsToTop =
      anchorShift !== 0 && this.top <= keepPosition.autoscrollToTopThreshold / PIXELS_PER_POINT
    this.scrollTo(this.top + anchorShift)
    if (scrollsToTop) this.scrollTo(0)
  }

  scrollTo(top) {
    const previousTop = this.top
    this.top = Math.max(0, Math.min(top, this.#end - this.height))
    if (this.top !== previousTop) this.#hasMoved = true
  }

  /**
   * Reports what has changed since the last call, as `onEvent(view, event, facts)`. `view` is 'list',
   * 'content' or that of a row.
   */
  report(onEvent) {
    const { width, height, top } = this
    const parts = [
      { view: 'list', top: 0, height },
      { view: 'content', top: 0, height: this.#end },
      ...this.rows,
    ]
    const previousLayouts = this.#told
    this.#told = new Map(parts.map(({ view, top, height }) => [view, `${top} ${height}`]))
    for (const part of parts) {
      if (previousLayouts.get(part.view) === this.#told.get(part.view)) continue
      onEvent(part.view, 'layout', { layout: { x: 0, y: part.top, width, height: part.height } })
    }
    // Reports a scroll even if the list is back at its old position: the app waits for this event.
    if (!this.#hasMoved) return
    this.#hasMoved = false
    onEvent('list', 'scroll', {
      contentOffset: { x: 0, y: top },
      contentSize: { width, height: this.#end },
      layoutMeasurement: { width, height },
      zoomScale: 1,
    })
  }

  #isInView({ top, height }) {
    return top + height > this.top && top < this.top + this.height
  }
}

module.exports = { Scroller }
