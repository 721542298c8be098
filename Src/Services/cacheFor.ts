import { onSignOut } from '@/Core/Session/sessionTasks'

interface CachedCall<Args extends unknown[], Result> {
  (...args: Args): Promise<Result>
  /** Empties the cache. Calls in flight still resolve. */
  clear(): void
}

/**
 * Caches the result of `load` for `lifetimeMs`, per set of arguments. Simultaneous calls share one
 * request. Failures are not cached, and signing out empties the cache.
 */
export function cacheFor<Args extends (string | number | boolean | undefined)[], Result>(
  lifetimeMs: number,
  load: (...args: Args) => Promise<Result>,
): CachedCall<Args, Result> {
  const cache = new Map<string, { loadedAt: number; result: Promise<Result> }>()
  const clear = () => cache.clear()
  onSignOut('clear', clear)

  const cachedCall = (...args: Args) => {
    const key = JSON.stringify(args)
    const cached = cache.get(key)
    if (cached && Date.now() - cached.loadedAt < lifetimeMs) return cached.result
    const entry = { loadedAt: Date.now(), result: load(...args) }
    cache.set(key, entry)
    entry.result.catch(() => {
      if (cache.get(key) === entry) cache.delete(key)
    })
    return entry.result
  }
  return Object.assign(cachedCall, { clear })
}
