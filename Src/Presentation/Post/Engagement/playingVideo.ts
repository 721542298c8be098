import { createListeners } from '@/Platform/listeners'

/** Videos that are not preloaded play after this delay: they may just be scrolling past. */
const PLAY_DELAY_MS = 300

/** Holds which video of a list may play. Cards subscribe to it, so only affected ones render. */
export class PlayingVideo {
  private listeners = createListeners()
  private playing: string | undefined
  private timer: ReturnType<typeof setTimeout> | undefined

  /** `picked`: a video that may play at once. `isListShown`: if false, no video plays. */
  constructor(
    private picked: string | undefined,
    private isListShown: boolean,
  ) {
    this.playing = picked
  }

  readonly subscribe = this.listeners.add

  mayPlay(id: string): boolean {
    return this.isListShown && this.playing === id
  }

  /** Stops the last video at once. The new one plays after a delay, unless `isPreloaded`. */
  switchTo(id: string | undefined, isPreloaded: boolean): void {
    if (id === this.picked) return
    this.picked = id
    clearTimeout(this.timer)
    this.play(isPreloaded ? id : undefined)
    if (!isPreloaded) this.timer = setTimeout(() => this.play(id), PLAY_DELAY_MS)
  }

  setListShown(isListShown: boolean): void {
    if (isListShown === this.isListShown) return
    this.isListShown = isListShown
    this.listeners.notify()
  }

  private play(id: string | undefined): void {
    if (id === this.playing) return
    this.playing = id
    this.listeners.notify()
  }
}
