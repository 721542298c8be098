export interface Transitions {
  /** Runs `work` when the screen stands still; the answer cancels it. */
  afterTransition(work: () => void): () => void
  /** The navigator tells when a screen starts and ends its movement. */
  screenMoves(on: boolean): void
}
