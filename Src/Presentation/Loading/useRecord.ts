import type { LoadProblem } from './loadProblem'
import { reasonForNone } from './pagedRows'
import { usePagedList } from './usePagedList'

interface RecordSource<Value> {
  /** Null: the server has no such record. */
  load(signal: AbortSignal): Promise<Value | null>
  /** What the phone or the caller of the screen knows already: shown until the server has answered. */
  stored?(): Value | null | undefined
  /** Keeps the record after each load. */
  store?(value: Value | undefined): void
}

export interface RecordState<Value> {
  value?: Value
  /** The first load; `value` may be there already. */
  isLoading: boolean
  /** The person has asked for it. */
  isRefreshing: boolean
  /** A load is under way, also one that nobody has asked for. */
  isAsking: boolean
  /** The server has no such record. */
  isMissing: boolean
  /** Why the last load failed. What was there before is still in `value`. */
  problem?: LoadProblem
  refresh(): Promise<void>
  refetch(): Promise<void>
  /** Something has just happened to it: looks once more where a load under way may not know of it. */
  invalidate(): Promise<void>
  /** What the person does to the record; without a result it is gone. */
  change(change: (value: Value) => Value | undefined): void
  /** The same for what changes lists. It can also bring back a record that was gone. */
  changeRows(change: (rows: Value[]) => Value[]): void
}

const only = () => 'it'

/**
 * One record of the server's, by the rules of a list with one row: the newest load wins, late
 * answers are dropped, and the record stays when a load fails. `name` says which one; null: there
 * is nothing to load yet.
 */
export function useRecord<Value>(
  name: string | null,
  { load, stored, store }: RecordSource<Value>,
): RecordState<Value> {
  const list = usePagedList<Value>(name, {
    keyOf: only,
    async load({ signal }) {
      const value = await load(signal)
      return { rows: value === null ? [] : [value], hasMore: false }
    },
    stored: () => {
      const value = stored?.()
      return value === null || value === undefined ? null : [value]
    },
    store: ([value]) => store?.(value),
  })
  const { rows, phase, problem, isQuiet, refresh, refetch, invalidate, change } = list
  return {
    value: rows[0],
    isLoading: name !== null && phase === 'loading',
    isRefreshing: phase === 'refreshing' && !isQuiet,
    isAsking: name !== null && (phase === 'loading' || phase === 'refreshing'),
    isMissing: rows.length === 0 && reasonForNone(list) === 'none',
    problem,
    refresh,
    refetch,
    invalidate,
    change: (changeValue) =>
      change((values) => {
        const [value] = values
        if (value === undefined) return values
        const changed = changeValue(value)
        if (changed === undefined) return []
        return changed === value ? values : [changed]
      }),
    changeRows: change,
  }
}
