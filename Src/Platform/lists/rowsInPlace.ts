import { createContext, use, useEffect, useState } from 'react'

/** Whether another screen covers the one that shows the list. The navigation sets it. */
export const CoveredContext = createContext(false)

/**
 * How many held-back rows are added at a time. With more, FlatList could unmount the rows in view,
 * for example when the new ones are added below a heading.
 */
const AT_ONCE = 8
const STEP_MS = 100

/**
 * Returns the rows to show. While another screen covers a list, Android neither keeps nor reports
 * its scroll position. So new rows are held back until the list is in front again, unless `isFree`:
 * near the start of the list there is no scroll position to keep.
 */
export function useRowsInPlace<T>(
  data: readonly T[],
  keyOf: (row: T) => string,
  isFree = false,
): readonly T[] {
  const isCovered = use(CoveredContext)
  const [kept, setKept] = useState<readonly T[]>()
  if (kept && isFree) setKept(undefined)
  else if (!kept && isCovered && !isFree) setKept(data)

  // biome-ignore lint/correctness/useExhaustiveDependencies: `keyOf` always gives the same keys
  useEffect(() => {
    if (!kept || isCovered) return
    const timer = setTimeout(() => setKept(withSome(kept, data, keyOf)), STEP_MS)
    return () => clearTimeout(timer)
  }, [kept, isCovered, data])
  return kept ? rowsInPlace(kept, data, keyOf) : data
}

/** Adds the next held-back rows to `kept`; `undefined` when all the rest can be added at once. */
function withSome<T>(
  kept: readonly T[],
  data: readonly T[],
  keyOf: (row: T) => string,
): readonly T[] | undefined {
  const known = new Set(kept.map(keyOf))
  const waiting = data.filter((row) => !known.has(keyOf(row)))
  if (waiting.length <= AT_ONCE) return undefined
  const next = new Set(waiting.slice(0, AT_ONCE))
  return data.filter((row) => next.has(row) || known.has(keyOf(row)))
}

/** The rows of `data` that are also in `kept`. If none are, `data` is a new list: all its rows. */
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
