import type { LoadProblem } from './loadProblem'
import { getEmptyReason } from './pagedRows'
import { usePagedList } from './usePagedList'

interface RecordSource<Value> {
  /** Null: the server has no such record. */
  load(signal: AbortSignal): Promise<Value | null>
  /** The record from a cache or the previous screen: shown until the first load has succeeded. */
  getCached?(): Value | null | undefined
  /** Caches the record after each successful load; `undefined`: the server has none. */
  saveToCache?(value: Value | undefined): void
}

export interface RecordState<Value> {
  value?: Value
  /** The first load is in flight; `value` may already hold the stored record. */
  isLoading: boolean
  /** A refresh is in flight that shows a spinner, not a silent refetch. */
  isRefreshing: boolean
  /** Any load is in flight, also a silent refetch. */
  isFetching: boolean
  /** The record does not exist, or `change` has removed it. */
  isMissing: boolean
  /** Why the last load failed; `value` keeps the older record. */
  problem?: LoadProblem
  refresh(): Promise<void>
  refetch(): Promise<void>
  /** Refetches after a change: at once, or after the next successful load if one is in flight. */
  invalidate(): Promise<void>
  /** Changes the record locally; `undefined` removes it. */
  change(change: (value: Value) => Value | undefined): void
  /**
   * Like `change`, for helpers that change lists: they get the record as the only row of a list,
   * and can also restore a removed record.
   */
  changeRows(change: (rows: Value[]) => Value[]): void
}

const constantKey = () => 'it'

/**
 * Loads a single record as a list with one row: the newest load wins, late responses are ignored,
 * and the record stays when a load fails. `name` identifies it; null: nothing to load yet.
 * The render in which `name` changes still returns the old record.
 */
export function useRecord<Value>(
  name: string | null,
  { load, getCached, saveToCache }: RecordSource<Value>,
): RecordState<Value> {
  const list = usePagedList<Value>(name, {
    keyOf: constantKey,
    async load({ signal }) {
      const value = await load(signal)
      return { rows: value === null ? [] : [value], hasMore: false }
    },
    getCached: () => {
      const value = getCached?.()
      return value === null || value === undefined ? null : [value]
    },
    saveToCache: ([value]) => saveToCache?.(value),
  })
  const { rows, phase, problem, isSilentRefresh, refresh, refetch, invalidate, change } = list
  return {
    value: rows[0],
    isLoading: name !== null && phase === 'loading',
    isRefreshing: phase === 'refreshing' && !isSilentRefresh,
    isFetching: name !== null && (phase === 'loading' || phase === 'refreshing'),
    isMissing: rows.length === 0 && getEmptyReason(list) === 'none',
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
