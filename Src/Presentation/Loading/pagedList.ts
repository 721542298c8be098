import { createListeners } from '@/Platform/listeners'
import { loadProblemOf } from './loadProblem'
import {
  INITIAL_LIST,
  type ListAction,
  type LoadPhase,
  needsNextPage,
  type Page,
  type PagedRows,
  reduceList,
} from './pagedRows'

interface PageRequest<Row = unknown> {
  /** The rows in the list now. */
  rows: Row[]
  /** How many entries to skip; 0 for the first page. */
  offset: number
  /** The number of the page, from 1. */
  page: number
  /** Aborted when a newer load replaces this one, or the list closes. */
  signal: AbortSignal
}

export interface RowSource<Row> {
  keyOf(row: Row): string
  load(request: PageRequest<Row>): Promise<Page<Row>> | Page<Row>
  /**
   * The first page for the first render, if it is in memory. The first `load` must return it too,
   * without a promise.
   */
  getReadyPage?(): Page<Row> | undefined
  /**
   * Merges a page into `rows`: the rows shown so far, or none in a refresh. Must return `rows`
   * itself if the page adds nothing. By default new rows are appended.
   */
  mergePage?(rows: Row[], page: Row[]): Row[]
  /** The cached rows: shown until the first page has loaded. */
  getCached?(): Row[] | null
  /** Show the cached rows only if the first load fails or is slow. */
  cacheIsLastResort?: boolean
  /** Caches the rows after each successful load. */
  saveToCache?(rows: Row[]): void
  /** While a new list loads, keep showing the previous list's rows, as in a search. */
  keepsPreviousRows?: boolean
  /** With fewer rows than this the next page loads without scrolling; default: 10. */
  minRows?: number
}

/**
 * With `cacheIsLastResort`, cached rows are shown after this time: even online, a request can hang
 * for minutes.
 */
const SLOW_LOAD_MS = 5000

/** Holds and loads one paged list at a time. A new load aborts the one in flight. */
export function createPagedList<Row>() {
  let state: PagedRows<Row> = INITIAL_LIST
  let current: { name: string; source: RowSource<Row> } | undefined
  let abortController: AbortController | undefined
  const listeners = createListeners()

  const dispatch = (action: ListAction<Row>) => {
    const next = reduceList(state, action)
    if (next === state) return
    state = next
    listeners.notify()
  }

  /** Refetch after the next successful load, as its response may be stale. */
  let needsRefetch = false
  /** `prepare` has already set the state for the first load. */
  let isPrepared = false

  function initialRows({ keepsPreviousRows, cacheIsLastResort, getCached }: RowSource<Row>): Row[] {
    if (keepsPreviousRows) return state.rows
    return (!cacheIsLastResort && getCached?.()) || []
  }

  async function load(phase: LoadPhase, isSilentRefresh = false) {
    if (!current) return
    const { source } = current
    const { keyOf, mergePage, minRows = 10 } = source
    const wasPrepared = isPrepared
    isPrepared = false
    const loadId = wasPrepared ? state.loadId : state.loadId + 1
    const getCachedRows = () => source.getCached?.() ?? null
    abortController?.abort()
    abortController = new AbortController()
    const { signal } = abortController
    const rows = phase === 'loading' ? initialRows(source) : []
    if (!wasPrepared) dispatch({ type: 'started', loadId, phase, rows, isSilentRefresh })
    const showCachedRows = () => dispatch({ type: 'late', loadId, cachedRows: getCachedRows() })
    const timer =
      phase === 'loading' && source.cacheIsLastResort
        ? setTimeout(showCachedRows, SLOW_LOAD_MS)
        : undefined
    const isNextPage = phase === 'loadingMore'
    const request = {
      rows: state.rows,
      offset: isNextPage ? state.offset : 0,
      page: isNextPage ? state.pageCount + 1 : 1,
      signal,
    }
    try {
      const result = source.load(request)
      const page = result instanceof Promise ? await result : result
      const isApplied = wasPrepared && state.phase === 'ready' && page === result
      if (!isApplied) dispatch({ type: 'arrived', loadId, page, keyOf, mergePage })
    } catch (error) {
      if (state.loadId !== loadId) return
      console.warn('Loading a list failed:', error)
      const isPreviousList = phase === 'loading' && source.keepsPreviousRows
      const problem = loadProblemOf(error)
      return dispatch({
        type: 'failed',
        loadId,
        problem,
        cachedRows: getCachedRows(),
        isPreviousList,
      })
    } finally {
      clearTimeout(timer)
    }
    if (state.loadId !== loadId) return
    source.saveToCache?.(state.rows)
    if (needsNextPage(state, minRows)) void load('loadingMore')
    else if (needsRefetch) {
      needsRefetch = false
      void invalidate()
    }
  }

  const refresh = () => load(state.rows.length ? 'refreshing' : 'loading')
  const isIdle = () => ['ready', 'ended', 'failed', 'moreFailed'].includes(state.phase)
  const refetch = async () => {
    if (isIdle()) await load('refreshing', true)
  }

  /** Refetches after a change: at once, or after the next successful load if one is in flight. */
  const invalidate = async () => {
    if (isIdle()) await refetch()
    else needsRefetch = true
  }

  return {
    getState: () => state,
    subscribe: listeners.add,
    /**
     * Prepares the state for the first render. Sends no request: React may render a screen several
     * times before it mounts.
     */
    prepare(source: RowSource<Row>) {
      isPrepared = true
      const { keyOf, mergePage } = source
      state = reduceList(state, {
        type: 'started',
        loadId: 1,
        phase: 'loading',
        rows: initialRows(source),
      })
      const page = source.getReadyPage?.()
      if (page) state = reduceList(state, { type: 'arrived', loadId: 1, page, keyOf, mergePage })
    },
    /** Loads the list called `name`. If it is open already, only its `source` is replaced. */
    open(name: string, source: RowSource<Row>) {
      const isOpen = current?.name === name
      current = { name, source }
      if (!isOpen) void load('loading')
    },
    refresh,
    /**
     * Reloads without a spinner, such as when the user returns to a screen, and keeps the scroll
     * position if possible. No-op during another load.
     */
    refetch,
    invalidate,
    /**
     * Loads the next page when the user gets near the end of the rows. Does not retry a failed load
     * of an empty list: its end is always in view, so it would retry endlessly.
     */
    more() {
      const { phase, rows, isSilentRefresh, hasEnded, offset } = state
      const hasFailed = phase === 'failed' || phase === 'moreFailed'
      // A silent refetch can take half a minute on a slow network: load the next page first, then
      // refetch. An `offset` of 0 means that the rows are from the cache: wait for the first page.
      const isRefetching =
        phase === 'refreshing' && isSilentRefresh === true && !hasEnded && offset > 0
      if (phase !== 'ready' && !((hasFailed || isRefetching) && rows.length)) return
      needsRefetch ||= isRefetching
      void load('loadingMore')
    },
    /** Loads the next page, even after the end was reached: the server may have more by now. */
    loadPastEnd() {
      if (state.phase === 'ready' || state.phase === 'ended') void load('loadingMore')
    },
    /** Repeats the load that failed: the next page or the whole list. */
    retry: () => (state.phase === 'moreFailed' ? load('loadingMore') : refresh()),
    /** Changes the rows locally. `change` must return the same array if it changes nothing. */
    change(change: (rows: Row[]) => Row[]) {
      dispatch({ type: 'changed', change })
      // After rows were removed, too few may be left to scroll.
      if (current && needsNextPage(state, current.source.minRows ?? 10)) void load('loadingMore')
    },
    close() {
      abortController?.abort()
      // Increase `loadId`, so that the result of a load in flight is ignored.
      state = { ...state, loadId: state.loadId + 1 }
      current = undefined
    },
  }
}

export type PagedListStore<Row> = ReturnType<typeof createPagedList<Row>>
