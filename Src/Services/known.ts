import { onSignOut } from '@/Core/Session/sessionTasks'

/**
 * Passes a record to the next screen, which can render it before it has loaded anything. The
 * route's parameters contain only the name under which the record is kept here.
 */
interface Known<T> {
  /** Returns `name`, to be passed in the route's parameters. */
  keep(name: string, record: T): string
  find(name: string | undefined): T | undefined
}

const MOST = 20

export function createKnown<T>(): Known<T> {
  const records = new Map<string, T>()
  onSignOut('clear', () => records.clear())
  return {
    keep(name, record) {
      records.delete(name)
      records.set(name, record)
      for (const oldest of [...records.keys()].slice(0, -MOST)) records.delete(oldest)
      return name
    },
    find: (name) => (name === undefined ? undefined : records.get(name)),
  }
}
