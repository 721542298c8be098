import { createContext, use, useEffect, useState } from 'react'

/** Whether another screen covers the one that shows the list. The navigation sets it. */
export const CoveredContext = createContext(false)

/**
 * How many held-back rows are added at a time. With more, FlatList could unmount the rows in view,
 * for example when the new ones are added below a heading.
 */
const BATCH_SIZE = 8
const BATCH_DELAY_MS = 100

/**
 * Returns the rows to show. While another screen covers a list, Android neither keeps nor reports
 * its scroll position. So new rows are held back until the list is in front again. Not if
 * `isNearStart`: there is no scroll position to keep then. `shownRows` is set only while rows are
 * held back.
 */
export function useStableRows<T>(
  data: readonly T[],
  keyOf: (row: T) => string,
  isNearStart = false,
): readonly T[] {
  const isCovered = use(CoveredContext)
  const [shownRows, setShownRows] = useState<readonly T[]>()
  if (shownRows && isNearStart) setShownRows(undefined)
  else if (!shownRows && isCovered && !isNearStart) setShownRows(data)

  // biome-ignore lint/correctness/useExhaustiveDependencies: `keyOf` always gives the same keys
  useEffect(() => {
    if (!shownRows || isCovered) return
    const timer = setTimeout(
      () => setShownRows(addNextBatch(shownRows, data, keyOf)),
      BATCH_DELAY_MS,
    )
    return () => clearTimeout(timer)
  }, [shownRows, isCovered, data])
  return shownRows ? withoutNewRows(shownRows, data, keyOf) : data
}

/** Adds the next held-back rows; `undefined` if all that remain can be added at once. */
function addNextBatch<T>(
  shownRows: readonly T[],
  data: readonly T[],
  keyOf: (row: T) => string,
): readonly T[] | undefined {
  const shownKeys = new Set(shownRows.map(keyOf))
  const heldBack = data.filter((row) => !shownKeys.has(keyOf(row)))
  if (heldBack.length <= BATCH_SIZE) return undefined
  const batch = new Set(heldBack.slice(0, BATCH_SIZE))
  return data.filter((row) => batch.has(row) || shownKeys.has(keyOf(row)))
}

/** The rows of `data` that are shown already. If none are, `data` is a new list: all its rows. */
export function withoutNewRows<T>(
  shownRows: readonly T[],
  data: readonly T[],
  keyOf: (row: T) => string,
): readonly T[] {
  const shownKeys = new Set(shownRows.map(keyOf))
  const remaining = data.filter((row) => shownKeys.has(keyOf(row)))
  if (remaining.length === 0) return data
  const isSame =
    remaining.length === shownRows.length && remaining.every((row, i) => row === shownRows[i])
  return isSame ? shownRows : remaining
}
