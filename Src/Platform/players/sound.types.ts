export interface Sound {
  /** `null`: it cannot be played. */
  ready: Promise<{ durationSec: number } | null>
  /**
   * Starts again after the end. `onEnd` comes once: `true` at the end, `false` when it is stopped,
   * released, started anew, refused or cannot be played.
   */
  play(onEnd?: (finished: boolean) => void): void
  pause(): void
  /** Back to the start. */
  stop(): void
  seek(sec: number): void
  /** In seconds. */
  position(): number
  /** From 0 to 1. */
  volume(level: number): void
  /** Safe at any time, also while it still loads. */
  release(): void
}

/** The handle is there at once; what is asked of it before it has loaded is done then. */
export type LoadSound = (source: string | number) => Sound
