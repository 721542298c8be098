/** A second press while a system screen is still opening counts as closed without a choice. */
export function oneAtATime<Args extends unknown[], Result>(
  open: (...args: Args) => Promise<Result | null>,
): (...args: Args) => Promise<Result | null> {
  let busy = false
  return async (...args) => {
    if (busy) return null
    busy = true
    try {
      return await open(...args)
    } finally {
      busy = false
    }
  }
}
