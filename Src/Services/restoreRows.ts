/**
 * Puts removed rows back into a list, next to their previous neighbours. `before`: the list before
 * they were removed; `current`: the list now, which may have changed since.
 */
export function restoreRows<Row>(
  current: Row[],
  before: readonly Row[],
  matches: (row: Row) => boolean,
  keyOf: (row: Row) => string,
): Row[] {
  const keys = current.map(keyOf)
  const keysBefore = before.map(keyOf)
  const restored = [...current]
  before.forEach((row, i) => {
    const key = keyOf(row)
    if (!matches(row) || keys.includes(key)) return
    const above = keysBefore.slice(0, i).findLast((candidate) => keys.includes(candidate))
    const below = keysBefore.slice(i + 1).find((candidate) => keys.includes(candidate))
    const index = above ? keys.indexOf(above) + 1 : below ? keys.indexOf(below) : 0
    keys.splice(index, 0, key)
    restored.splice(index, 0, row)
  })
  return restored
}
