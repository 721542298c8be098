export interface Sound {
  /** `null`: the sound could not be loaded within 20 seconds, or was released before. */
  ready: Promise<{ durationSec: number } | null>
  /**
   * Plays, from the start if the sound was at its end. `onEnd` is called at most once: with `true`
   * at the end, with `false` if the sound is stopped, released, played again, refused or broken.
   */
  play(onEnd?: (finished: boolean) => void): void
  pause(): void
  /** Stops the sound and goes back to its start. */
  stop(): void
  seek(sec: number): void
  /** In seconds. */
  position(): number
  /** From 0 to 1. */
  setVolume(level: number): void
  /** Can be called at any time, also while the sound is loading. */
  release(): void
}

/** Returns at once. Calls made before the sound has loaded take effect when it has. */
export type LoadSound = (source: string | number) => Sound
