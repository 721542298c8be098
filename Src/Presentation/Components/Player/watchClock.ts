/**
 * Adds up how long a video is watched. `run` returns the whole seconds to report, but 0 until they
 * reach `worthSec`, since each report is written to the phone's storage.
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

  /** Returns all whole seconds so far, also below `worthSec`: for a loop's end or an unmount. */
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

  /** Fractions of a second are kept for the next report. */
  private take(): number {
    const seconds = Math.floor(this.watchedMs / 1000)
    this.watchedMs -= seconds * 1000
    return seconds
  }
}
