/**
 * Adds up how long a video is watched. `startOrStop` returns the whole seconds to report, but
 * 0 until they reach `minReportSec`, since each report is written to the phone's storage.
 */
export class WatchClock {
  private readonly minReportSec: number
  private startedAt: number | undefined
  private watchedMs = 0

  constructor(minReportSec: number) {
    this.minReportSec = minReportSec
  }

  startOrStop(isPlaying: boolean, now = Date.now()): number {
    if (isPlaying) {
      this.startedAt ??= now
      return 0
    }
    this.addElapsed(now)
    return this.watchedMs >= this.minReportSec * 1000 ? this.takeSeconds() : 0
  }

  /** Returns all whole seconds so far, even below `minReportSec`: at a loop's end or an unmount. */
  flush(now = Date.now()): number {
    const isRunning = this.startedAt !== undefined
    this.addElapsed(now)
    if (isRunning) this.startedAt = now
    return this.takeSeconds()
  }

  private addElapsed(now: number) {
    if (this.startedAt !== undefined) this.watchedMs += Math.max(0, now - this.startedAt)
    this.startedAt = undefined
  }

  /** Fractions of a second are kept for the next report. */
  private takeSeconds(): number {
    const seconds = Math.floor(this.watchedMs / 1000)
    this.watchedMs -= seconds * 1000
    return seconds
  }
}
