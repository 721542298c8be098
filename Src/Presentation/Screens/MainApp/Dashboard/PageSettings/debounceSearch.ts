const DELAY_MS = 300

/**
 * Debounces a search: waits a moment, then throws if typing another letter has aborted the load.
 */
export async function debounceSearch(signal: AbortSignal): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve, DELAY_MS))
  if (signal.aborted) throw new Error('Another letter has come.')
}
