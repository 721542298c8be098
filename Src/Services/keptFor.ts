import { onSignOut } from '@/Core/Session/sessionTasks'

interface Kept<Arguments extends unknown[], Answer> {
  (...given: Arguments): Promise<Answer>
  /** Empties the cache. Calls in flight still resolve. */
  forget(): void
}

/**
 * Caches the result of `load` for `lifetimeMs`, per set of arguments. Simultaneous calls share one
 * request. Failures are not cached, and signing out empties the cache.
 */
export function keptFor<Arguments extends (string | number | boolean | undefined)[], Answer>(
  lifetimeMs: number,
  load: (...given: Arguments) => Promise<Answer>,
): Kept<Arguments, Answer> {
  const kept = new Map<string, { at: number; answer: Promise<Answer> }>()
  const forget = () => kept.clear()
  onSignOut('clear', forget)

  const ask = (...given: Arguments) => {
    const name = JSON.stringify(given)
    const known = kept.get(name)
    if (known && Date.now() - known.at < lifetimeMs) return known.answer
    const own = { at: Date.now(), answer: load(...given) }
    kept.set(name, own)
    own.answer.catch(() => {
      if (kept.get(name) === own) kept.delete(name)
    })
    return own.answer
  }
  return Object.assign(ask, { forget })
}
