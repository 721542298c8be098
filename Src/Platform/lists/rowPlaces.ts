export interface RowPlace {
  /** The key of its row. */
  key: string
  type: string
  id: number
  /** How many rows it has shown before this one. */
  turn: number
}

/**
 * Where a phone draws these rows. Each stays in its place. A new one takes the place of one of its type
 * that has left, which costs much less than a new place; but not where all rows may be others: a finger
 * on the former one does not mean the next.
 */
export function placesFor(
  rows: readonly Pick<RowPlace, 'key' | 'type'>[],
  before: readonly RowPlace[],
  mayTakeOver: boolean,
): RowPlace[] {
  const known = new Map(before.map((place) => [place.key, place]))
  const stay = new Set(rows.map(({ key }) => key))
  const free = mayTakeOver ? before.filter(({ key }) => !stay.has(key)) : []
  let lastId = Math.max(0, ...before.map(({ id }) => id))
  return rows.map(({ key, type }) => {
    const own = known.get(key)
    if (own) return own
    const at = free.findIndex((place) => place.type === type)
    const [taken] = at < 0 ? [] : free.splice(at, 1)
    if (taken) return { key, type, id: taken.id, turn: taken.turn + 1 }
    lastId += 1
    return { key, type, id: lastId, turn: 0 }
  })
}
