import {
  createContext,
  type Dispatch,
  type SetStateAction,
  use,
  useCallback,
  useMemo,
  useState,
} from 'react'

/** How many records the row around has shown before this one. */
export const RowTurn = createContext(0)

/**
 * `useState` for whatever is drawn in the rows of lists. On a phone a row that has left the window
 * shows the next record: its state then begins anew, and what comes late for the earlier record is
 * dropped.
 */
export function useRowState<T>(begin: T | (() => T)): [T, Dispatch<SetStateAction<T>>] {
  const turn = use(RowTurn)
  const [changed, setChanged] = useState<{ turn: number; value: T }>()
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each record
  const first = useMemo(() => given(begin, undefined), [turn])
  const now = changed?.turn === turn ? changed.value : first
  const set = useCallback(
    (next: SetStateAction<T>) =>
      setChanged((latest) => {
        if (latest && latest.turn > turn) return latest
        const before = latest?.turn === turn ? latest.value : first
        const value = given(next, before)
        return Object.is(value, before) ? latest : { turn, value }
      }),
    [turn, first],
  )
  return [now, set]
}

function given<T, Before>(value: T | ((before: Before) => T), before: Before): T {
  return value instanceof Function ? value(before) : value
}
