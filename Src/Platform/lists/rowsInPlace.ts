import { createContext, use, useState } from 'react'

/** Whether another screen lies over the one that a list stands on. The navigation tells. */
export const CoveredContext = createContext(false)

/**
 * What a list shows. A phone takes a covered one out of the window: it then neither holds what was read
 * in its place nor says where the list is. So the rows that come meanwhile wait until the list is back,
 * unless `isFree`: the list has no place to lose.
 */
export function useRowsInPlace<T>(
  data: readonly T[],
  keyOf: (row: T) => string,
  isFree = false,
): readonly T[] {
  const isWaiting = use(CoveredContext) && !isFree
  const [kept, setKept] = useState<readonly T[]>()
  if (isWaiting !== (kept !== undefined)) setKept(isWaiting ? data : undefined)
  return kept && isWaiting ? rowsInPlace(kept, data, keyOf) : data
}

/** Those of the rows that were there, as they are now; all of them when it is another list. */
export function rowsInPlace<T>(
  kept: readonly T[],
  data: readonly T[],
  keyOf: (row: T) => string,
): readonly T[] {
  const known = new Set(kept.map(keyOf))
  const staying = data.filter((row) => known.has(keyOf(row)))
  if (staying.length === 0) return data
  const isSame = staying.length === kept.length && staying.every((row, at) => row === kept[at])
  return isSame ? kept : staying
}
