/**
 * Puts removed rows back into a list, next to their former neighbours. `before`: the list before
 * they were removed; `rows`: the current one, which may have changed since.
 */
export function takeBack<Row>(
  rows: Row[],
  before: readonly Row[],
  which: (row: Row) => boolean,
  keyOf: (row: Row) => string,
): Row[] {
  const keys = rows.map(keyOf)
  const former = before.map(keyOf)
  const next = [...rows]
  before.forEach((row, at) => {
    const key = keyOf(row)
    if (!which(row) || keys.includes(key)) return
    const above = former.slice(0, at).findLast((other) => keys.includes(other))
    const below = former.slice(at + 1).find((other) => keys.includes(other))
    const place = above ? keys.indexOf(above) + 1 : below ? keys.indexOf(below) : 0
    keys.splice(place, 0, key)
    next.splice(place, 0, row)
  })
  return next
}
