/**
 * Puts removed rows back into a list, next to their previous neighbours. `before`: the list before
 * they were removed; `current`: the list now, which may have changed since.
 */
export function restoreRows<Row>(
  current: Row[],
  before: readonly Row[],
  shouldRestore: (row: Row) => boolean,
  keyOf: (row: Row) => string,
): Row[] {
  const restoredKeys = current.map(keyOf)
  const keysBefore = before.map(keyOf)
  const restored = [...current]
  before.forEach((row, i) => {
    const key = keyOf(row)
    if (!shouldRestore(row) || restoredKeys.includes(key)) return
    const keyAbove = keysBefore
      .slice(0, i)
      .findLast((candidate) => restoredKeys.includes(candidate))
    const keyBelow = keysBefore.slice(i + 1).find((candidate) => restoredKeys.includes(candidate))
    const index = keyAbove
      ? restoredKeys.indexOf(keyAbove) + 1
      : keyBelow
        ? restoredKeys.indexOf(keyBelow)
        : 0
    restoredKeys.splice(index, 0, key)
    restored.splice(index, 0, row)
  })
  return restored
}
