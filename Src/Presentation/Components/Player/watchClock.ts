/**
 * Adds up how long a video is watched. Gives the whole seconds that are worth sending, or 0: short
 * looks wait for each other until they come to `worthSec`, since each report is written to the phone.
 */
export class WatchClock {
  private readonly worthSec: number
  private since: number | undefined
  private watchedMs = 0

  constructor(worthSec: number) {
    this.worthSec = worthSec
  }

  run(on: boolean, now = Date.now()): number {
    if (on) {
      this.since ??= now
      return 0
    }
    this.close(now)
    return this.watchedMs >= this.worthSec * 1000 ? this.take() : 0
  }

  /** At the end of a round and of the card: everything so far. */
  flush(now = Date.now()): number {
    const isRunning = this.since !== undefined
    this.close(now)
    if (isRunning) this.since = now
    return this.take()
  }

  private close(now: number) {
    if (this.since !== undefined) this.watchedMs += Math.max(0, now - this.since)
    this.since = undefined
  }

  /** What is left of a second counts with the next look. */
  private take(): number {
    const seconds = Math.floor(this.watchedMs / 1000)
    this.watchedMs -= seconds * 1000
    return seconds
  }
}
