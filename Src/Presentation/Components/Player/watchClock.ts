/**
 * Adds up how long a video is watched. Gives the whole seconds that are worth sending, or 0: short
 * looks wait for each other until they come to `worthSec`, since each report is written to the phone.
 */
export class WatchClock {
  private readonly worthSec: number
  private since: number | undefined
  private seconds = 0

  constructor(worthSec: number) {
    this.worthSec = worthSec
  }

  run(on: boolean, now = Date.now()): number {
    if (on) {
      this.since ??= now
      return 0
    }
    this.close(now)
    return this.seconds >= this.worthSec ? this.take() : 0
  }

  /** At the end of a round and of the card: everything so far. */
  flush(now = Date.now()): number {
    const isRunning = this.since !== undefined
    this.close(now)
    if (isRunning) this.since = now
    return this.take()
  }

  private close(now: number) {
    if (this.since !== undefined) this.seconds += Math.floor(Math.max(0, now - this.since) / 1000)
    this.since = undefined
  }

  private take(): number {
    const taken = this.seconds
    this.seconds = 0
    return taken
  }
}
