/** How far a list has to be pulled down from its top to refresh it. */
export const REFRESH_AT = 60
const SLOP = 8

/** Measures how far a finger or the mouse pulls the list down beyond its top. */
export class Pull {
  distance = 0
  private start: { x: number; y: number } | undefined
  private from: number | undefined
  private scrolled = false
  private sideways = false

  begin(x: number, y: number): void {
    this.distance = 0
    this.start = { x, y }
    this.from = undefined
    this.scrolled = false
    this.sideways = false
  }

  move(x: number, y: number, atTop: boolean): number {
    if (!this.start || this.sideways) return 0
    const right = Math.abs(x - this.start.x)
    if (this.distance === 0 && right > SLOP && right > Math.abs(y - this.start.y)) {
      this.sideways = true
      return 0
    }
    if (!atTop) {
      this.scrolled = true
      this.from = undefined
    } else this.from ??= this.scrolled ? y : this.start.y
    const pulled = this.from === undefined ? 0 : y - this.from
    this.distance = pulled > SLOP ? pulled : 0
    return this.distance
  }

  /** Ends the pull and returns whether it was far enough to refresh. */
  end(): boolean {
    const enough = this.distance > REFRESH_AT
    this.start = undefined
    this.distance = 0
    return enough
  }
}

interface PullEvents {
  pulled(distance: number): void
  released(enough: boolean): void
}

/** Follows finger or mouse. The listeners are passive, so scrolling does not wait for them. */
export function watchPull(list: HTMLElement, { pulled, released }: PullEvents): () => void {
  const pull = new Pull()
  const atTop = () => list.scrollTop <= 0
  const finish = () => {
    const moved = pull.distance > 0
    const enough = pull.end()
    if (moved) released(enough)
  }

  let touch: AbortController | undefined
  const touched = ({ touches, target }: TouchEvent) => {
    const finger = touches[0]
    if (!finger || !target || touches.length > 1) return letGoOfTouch()
    touch?.abort()
    touch = new AbortController()
    const options = { passive: true, signal: touch.signal }
    pull.begin(finger.clientX, finger.clientY)
    // Listens on the touched element itself: it gets all events of the touch, even if it is removed
    // from the list meanwhile, as placeholders of loading stories and pictures are.
    target.addEventListener('touchmove', dragged as EventListener, options)
    target.addEventListener('touchend', letGoOfTouch, options)
    target.addEventListener('touchcancel', letGoOfTouch, options)
  }
  const dragged = ({ touches }: TouchEvent) => {
    const finger = touches[0]
    if (finger) pulled(pull.move(finger.clientX, finger.clientY, atTop()))
  }
  const letGoOfTouch = () => {
    touch?.abort()
    finish()
  }

  const watching = new AbortController()
  let hold: AbortController | undefined
  const pressed = (event: MouseEvent) => {
    if (event.button !== 0 || !atTop() || isField(event.target)) return
    hold?.abort()
    hold = new AbortController()
    const { signal } = hold
    pull.begin(event.clientX, event.clientY)
    const follow = (at: MouseEvent) => {
      const distance = pull.move(at.clientX, at.clientY, atTop())
      if (distance > 0) getSelection()?.removeAllRanges()
      pulled(distance)
    }
    const letGo = () => {
      if (pull.distance > 0) swallowClick()
      hold?.abort()
      finish()
    }
    window.addEventListener('mousemove', follow, { signal })
    window.addEventListener('mouseup', letGo, { signal })
  }

  const options = { passive: true, signal: watching.signal }
  list.addEventListener('touchstart', touched, options)
  list.addEventListener('mousedown', pressed, options)
  return () => {
    hold?.abort()
    touch?.abort()
    watching.abort()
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
