/**
 * Wraps a function that opens a screen or dialog. Until it has finished, another call returns
 * `null`, as if the screen had been closed without a choice.
 */
export function oneAtATime<Args extends unknown[], Result>(
  open: (...args: Args) => Promise<Result | null>,
): (...args: Args) => Promise<Result | null> {
  let isOpen = false
  return async (...args) => {
    if (isOpen) return null
    isOpen = true
    try {
      return await open(...args)
    } finally {
      isOpen = false
    }
  }
}
