const PAUSE_MS = 300

/** A search waits until no further letter has come; each letter ends the load of the one before. */
export async function typingEnds(signal: AbortSignal): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve, PAUSE_MS))
  if (signal.aborted) throw new Error('Another letter has come.')
}
