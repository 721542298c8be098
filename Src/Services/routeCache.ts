import { onSignOut } from '@/Core/Session/sessionTasks'

/**
 * Passes a record to the next screen, which can render it before it has loaded anything. The
 * route's parameters contain only the key under which the record is stored here.
 */
interface RouteCache<T> {
  /** Returns `key`, to be passed in the route's parameters. */
  put(key: string, record: T): string
  get(key: string | undefined): T | undefined
}

const MAX_RECORDS = 20

export function createRouteCache<T>(): RouteCache<T> {
  const records = new Map<string, T>()
  onSignOut('clear', () => records.clear())
  return {
    put(key, record) {
      records.delete(key)
      records.set(key, record)
      for (const oldest of [...records.keys()].slice(0, -MAX_RECORDS)) records.delete(oldest)
      return key
    },
    get: (key) => (key === undefined ? undefined : records.get(key)),
  }
}
