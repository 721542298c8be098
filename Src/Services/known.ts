import { onSignOut } from '@/Core/Session/sessionTasks'

/**
 * Records that one screen shows already and the next one begins with. The route carries their name
 * alone, so that no screen has to guess what it was given.
 */
interface Known<T> {
  /** Gives the name, for the parameters of the route. */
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
