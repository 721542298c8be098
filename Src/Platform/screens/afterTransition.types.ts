export interface Transitions {
  /** Calls `work` once no screen transition is running. The returned function cancels the call. */
  afterTransition(work: () => void): () => void
  /** Called by the navigator when a screen transition begins and when it ends. */
  setTransitioning(on: boolean): void
}
