import { sessionNumber } from '@/Core/Session/sessionNumber'

/**
 * Deduplicates calls in flight, per session: an identical call gets the same promise. For writes
 * whose result cannot be looked up afterwards, such as a report. `keyOf` gives the key of a call;
 * by default all arguments.
 */
export function dedupeInFlight<Args extends unknown[], Result>(
  call: (...args: Args) => Promise<Result>,
  keyOf: (...args: Args) => unknown = (...args) => args,
): (...args: Args) => Promise<Result> {
  const inFlight = new Map<string, Promise<Result>>()
  return (...args) => {
    const key = JSON.stringify([sessionNumber(), keyOf(...args)])
    const running = inFlight.get(key)
    if (running) return running
    const result = call(...args).finally(() => inFlight.delete(key))
    inFlight.set(key, result)
    return result
  }
}
