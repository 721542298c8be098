/** In a point. */
const PIXELS = 2

/** Of what does not say its height: a post with a photo. */
const USUAL_HEIGHT = 500

/** The height of a view: its own, or that of the only view in it. */
function heightOf({ height, minHeight = 0, isText, children }) {
  // The system takes a height below zero for none at all.
  if (height !== undefined) return Math.max(0, height)
  if (children.length === 1) return Math.max(minHeight, heightOf(children[0]))
  return isText || children.length > 0 ? USUAL_HEIGHT : minHeight
}

/**
 * @typedef {object} Part
 * @property {unknown} view
 * @property {string} [name]
 * @property {number} top
 * @property {number} height
 */

/** A scrolling view of the system, by its own rules. The tests and the measured phone draw lists in it. */
class Scroller {
  top = 0
  /** A screen below another one is not: then the system holds nothing in its place. */
  isInWindow = true
  /** @type {Part[]} */
  parts = []
  #end = 0
  #told = new Map()
  #hasMoved = false

  /** @param {{ width: number, height: number }} window */
  constructor({ width, height }) {
    this.width = width
    this.height = height
  }

  /**
   * Lays out the parts of its content, where they say or one below the other, each with what `heightOf`
   * needs and a `view` to know it by. A list can ask for the first part in view, from a certain one on, to
   * stay in its place. Where it also asks for clipping, parts outside the window don't count.
   */
  layOut(parts, { maintainVisibleContentPosition: keeps, removeClippedSubviews: clips }) {
    const known = clips ? this.parts.filter((part) => this.#isInView(part)) : this.parts
    const candidates = keeps && this.isInWindow ? known.slice(keeps.minIndexForVisible) : []
    const held = candidates.find((part) => this.#isInView(part)) ?? candidates.at(-1)
    this.#end = 0
    this.parts = parts.map((part) => {
      const [top, height] = [part.top ?? this.#end, heightOf(part)]
      this.#end = top + height
      return { view: part.view, name: part.name, top, height }
    })
    const now = held && this.parts.find(({ view }) => view === held.view)
    const moved = now ? now.top - held.top : 0
    const follows = moved !== 0 && this.top <= keeps.autoscrollToTopThreshold / PIXELS
    this.scrollTo(this.top + moved)
    if (follows) this.scrollTo(0)
  }

  scrollTo(top) {
    const before = this.top
    this.top = Math.max(0, Math.min(top, this.#end - this.height))
    if (this.top !== before) this.#hasMoved = true
  }

  /** Says what the app does not know yet, as `tell(view, event, facts)` for 'list', 'content' and the parts. */
  report(tell) {
    const { width, height, top } = this
    const all = [
      { view: 'list', top: 0, height },
      { view: 'content', top: 0, height: this.#end },
      ...this.parts,
    ]
    const before = this.#told
    this.#told = new Map(all.map(({ view, top, height }) => [view, `${top} ${height}`]))
    for (const part of all) {
      if (before.get(part.view) === this.#told.get(part.view)) continue
      tell(part.view, 'layout', { layout: { x: 0, y: part.top, width, height: part.height } })
    }
    // Also where it ends where it began: the app's list waits for that.
    if (!this.#hasMoved) return
    this.#hasMoved = false
    tell('list', 'scroll', {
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
