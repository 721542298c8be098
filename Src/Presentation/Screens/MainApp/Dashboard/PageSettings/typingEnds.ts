const PAUSE_MS = 300

/**
 * Debounces a search: waits a moment, then throws if typing another letter has aborted the load.
 */
export async function typingEnds(signal: AbortSignal): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve, PAUSE_MS))
  if (signal.aborted) throw new Error('Another letter has come.')
}
