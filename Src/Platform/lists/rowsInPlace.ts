import { createContext, use, useEffect, useState } from 'react'

/** Whether another screen lies over the one that a list stands on. The navigation tells. */
export const CoveredContext = createContext(false)

/** So many rows at a time leave those in view drawn, also where they come below a heading. */
const AT_ONCE = 8
const STEP_MS = 100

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
  const isCovered = use(CoveredContext)
  const [kept, setKept] = useState<readonly T[]>()
  if (kept && isFree) setKept(undefined)
  else if (!kept && isCovered && !isFree) setKept(data)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a list names its rows in one way
  useEffect(() => {
    if (!kept || isCovered) return
    const timer = setTimeout(() => setKept(withSome(kept, data, keyOf)), STEP_MS)
    return () => clearTimeout(timer)
  }, [kept, isCovered, data])
  return kept ? rowsInPlace(kept, data, keyOf) : data
}

/** With the next ones of those that wait; nothing when these are the last. */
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
