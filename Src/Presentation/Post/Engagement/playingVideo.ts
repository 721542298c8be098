import { createListeners } from '@/Platform/listeners'

/** Nobody has stopped for a video that scrolls by. */
const STOP_MS = 300

/** The one video of a list that may play. The cards ask here, so that a change draws no others. */
export class PlayingVideo {
  private listeners = createListeners()
  private playing: string | undefined
  private timer: ReturnType<typeof setTimeout> | undefined

  /** `picked`: one that may play at once. None does while the screen of the list is away. */
  constructor(
    private picked: string | undefined,
    private isShown: boolean,
  ) {
    this.playing = picked
  }

  readonly subscribe = this.listeners.add

  isOn(id: string): boolean {
    return this.isShown && this.playing === id
  }

  /** The one before stops at once. `isReady`: this one has a player that only waits. */
  pick(id: string | undefined, isReady: boolean): void {
    if (id === this.picked) return
    this.picked = id
    clearTimeout(this.timer)
    this.play(isReady ? id : undefined)
    if (!isReady) this.timer = setTimeout(() => this.play(id), STOP_MS)
  }

  show(isShown: boolean): void {
    if (isShown === this.isShown) return
    this.isShown = isShown
    this.listeners.notify()
  }

  private play(id: string | undefined): void {
    if (id === this.playing) return
    this.playing = id
    this.listeners.notify()
  }
}
