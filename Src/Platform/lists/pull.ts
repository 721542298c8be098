/** How far a list has to be pulled down from its top to refresh it. */
export const REFRESH_DISTANCE = 60
const MIN_MOVE = 8

/** Measures how far a finger or the mouse pulls the list down beyond its top. */
export class PullGesture {
  distance = 0
  private start: { x: number; y: number } | undefined
  private pullStartY: number | undefined
  private wasScrolled = false
  private isSideways = false

  begin(x: number, y: number): void {
    this.distance = 0
    this.start = { x, y }
    this.pullStartY = undefined
    this.wasScrolled = false
    this.isSideways = false
  }

  /** Returns how far the list is pulled down. */
  move(x: number, y: number, atTop: boolean): number {
    if (!this.start || this.isSideways) return 0
    const sidewaysMove = Math.abs(x - this.start.x)
    if (
      this.distance === 0 &&
      sidewaysMove > MIN_MOVE &&
      sidewaysMove > Math.abs(y - this.start.y)
    ) {
      this.isSideways = true
      return 0
    }
    // If the list has to scroll up to its top first, the pull starts there.
    if (!atTop) {
      this.wasScrolled = true
      this.pullStartY = undefined
    } else this.pullStartY ??= this.wasScrolled ? y : this.start.y
    const offset = this.pullStartY === undefined ? 0 : y - this.pullStartY
    this.distance = offset > MIN_MOVE ? offset : 0
    return this.distance
  }

  /** Ends the pull and returns whether it was far enough to refresh. */
  end(): boolean {
    const isFarEnough = this.distance > REFRESH_DISTANCE
    this.start = undefined
    this.distance = 0
    return isFarEnough
  }
}

interface PullEvents {
  onPull(distance: number): void
  onRelease(isFarEnough: boolean): void
}

/** Follows finger or mouse. The listeners are passive, so scrolling does not wait for them. */
export function watchPull(list: HTMLElement, { onPull, onRelease }: PullEvents): () => void {
  const pull = new PullGesture()
  const atTop = () => list.scrollTop <= 0
  const endPull = () => {
    const hasPulled = pull.distance > 0
    const isFarEnough = pull.end()
    if (hasPulled) onRelease(isFarEnough)
  }

  let touchListeners: AbortController | undefined
  const onTouchStart = ({ touches, target }: TouchEvent) => {
    const finger = touches[0]
    if (!finger || !target || touches.length > 1) return onTouchEnd()
    touchListeners?.abort()
    touchListeners = new AbortController()
    const options = { passive: true, signal: touchListeners.signal }
    pull.begin(finger.clientX, finger.clientY)
    // Listens on the touched element itself: it gets all events of the touch, even if it is removed
    // from the list meanwhile, as placeholders of loading stories and pictures are.
    target.addEventListener('touchmove', onTouchMove as EventListener, options)
    target.addEventListener('touchend', onTouchEnd, options)
    target.addEventListener('touchcancel', onTouchEnd, options)
  }
  const onTouchMove = ({ touches }: TouchEvent) => {
    const finger = touches[0]
    if (finger) onPull(pull.move(finger.clientX, finger.clientY, atTop()))
  }
  const onTouchEnd = () => {
    touchListeners?.abort()
    endPull()
  }

  const listListeners = new AbortController()
  let mouseListeners: AbortController | undefined
  const onMouseDown = (event: MouseEvent) => {
    if (event.button !== 0 || !atTop() || isField(event.target)) return
    mouseListeners?.abort()
    mouseListeners = new AbortController()
    const { signal } = mouseListeners
    pull.begin(event.clientX, event.clientY)
    const onMouseMove = (move: MouseEvent) => {
      const distance = pull.move(move.clientX, move.clientY, atTop())
      if (distance > 0) getSelection()?.removeAllRanges()
      onPull(distance)
    }
    const onMouseUp = () => {
      if (pull.distance > 0) swallowClick()
      mouseListeners?.abort()
      endPull()
    }
    window.addEventListener('mousemove', onMouseMove, { signal })
    window.addEventListener('mouseup', onMouseUp, { signal })
  }

  const options = { passive: true, signal: listListeners.signal }
  list.addEventListener('touchstart', onTouchStart, options)
  list.addEventListener('mousedown', onMouseDown, options)
  return () => {
    mouseListeners?.abort()
    touchListeners?.abort()
    listListeners.abort()
  }
}

const isField = (target: EventTarget | null) =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement

/** Ignores the click that browsers may fire after a drag with the mouse. */
function swallowClick(): void {
  const stop = (event: Event) => {
    event.stopPropagation()
    event.preventDefault()
  }
  window.addEventListener('click', stop, { capture: true, once: true })
  setTimeout(() => window.removeEventListener('click', stop, { capture: true }), 0)
}
