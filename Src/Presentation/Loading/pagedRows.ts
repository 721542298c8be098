import type { LoadProblem } from './loadProblem'

/** The result of one load. */
export interface Page<Row> {
  rows: Row[]
  /** How many entries the server sent, including hidden ones; default: the number of rows. */
  receivedCount?: number
  /** Whether the server has further pages; by default only an empty page is the end. */
  hasMore?: boolean
}

type WholePage<Row> = Required<Page<Row>>

/** `failed`: the first page or a refresh has failed. `moreFailed`: the next page has. */
type Phase = 'loading' | 'refreshing' | 'loadingMore' | 'ready' | 'ended' | 'failed' | 'moreFailed'

export type LoadPhase = Phase & ('loading' | 'refreshing' | 'loadingMore')

export interface PagedRows<Row> {
  phase: Phase
  /** The number of the latest load; results of earlier loads are ignored. */
  loadId: number
  rows: Row[]
  /** Where the next page starts, counted in entries and in pages. */
  offset: number
  pageCount: number
  /** How often a refresh has replaced the whole list. */
  refreshCount: number
  /** How many rows were added on top since the list was last loaded as a whole. */
  addedOnTopCount: number
  /** How many pages in succession had no new rows. */
  pagesWithoutNewRows: number
  /** Why the last load failed. */
  problem?: LoadProblem
  /** The first page or a refresh failed: the rows may be old. Further pages do not reset this. */
  isStale?: boolean
  /** No further pages are expected. */
  hasEnded?: boolean
  /** The refresh is silent: it shows no spinner. */
  isSilentRefresh?: boolean
}

export type ListAction<Row> =
  /** `rows`: shown until the first page arrives. */
  | { type: 'started'; loadId: number; phase: LoadPhase; rows?: Row[]; isSilentRefresh?: boolean }
  | {
      type: 'arrived'
      loadId: number
      page: Page<Row>
      keyOf(row: Row): string
      mergePage?(rows: Row[], page: Row[]): Row[]
    }
  /** `isPreviousList`: the rows shown are of the previous list: `cachedRows` replace them. */
  | {
      type: 'failed'
      loadId: number
      problem: LoadProblem
      cachedRows: Row[] | null
      isPreviousList?: boolean
    }
  /** The first page is slow: show the cached rows until it arrives. */
  | { type: 'late'; loadId: number; cachedRows: Row[] | null }
  | { type: 'changed'; change(rows: Row[]): Row[] }

export const INITIAL_LIST: PagedRows<never> = {
  phase: 'loading',
  loadId: 0,
  rows: [],
  offset: 0,
  pageCount: 0,
  refreshCount: 0,
  addedOnTopCount: 0,
  pagesWithoutNewRows: 0,
}

// Limits how many pages without new rows are loaded if the server keeps saying that there are more.
const MAX_PAGES_WITHOUT_NEW_ROWS = 5
/** The limit for pages whose entries are all hidden, such as posts for friends only. */
const MAX_HIDDEN_PAGES = 15
/**
 * Some servers ignore the page number and send the first page again and again. Accept that once, as
 * new rows on the server can cause it too.
 */
const MAX_REPEATED_PAGES = 1
/**
 * How many cached rows stand in for a slow first page. Only a few: the page may replace just the
 * top ones when it arrives, and the rest would stay stale.
 */
const SHOWN_WHILE_LATE = 10

/**
 * The rows of `page` without repeats and without those in `existingRows`: pages overlap when the
 * server gets new rows.
 */
function dropRepeatedRows<Row>(
  page: Row[],
  existingRows: Row[],
  keyOf: (row: Row) => string,
): Row[] {
  const keys = new Set(existingRows.map(keyOf))
  return page.filter((row) => {
    const key = keyOf(row)
    return !keys.has(key) && keys.add(key)
  })
}

const appendNewRows =
  <Row>(keyOf: (row: Row) => string) =>
  (rows: Row[], page: Row[]) => {
    const added = dropRepeatedRows(page, rows, keyOf)
    return added.length ? [...rows, ...added] : rows
  }

/**
 * Merges the first page into the old rows after a silent refetch, to keep the scroll position. The
 * page replaces the old rows down to the last one that it contains; the rows below that one stay.
 * Only the page's second half is searched for that row: an old row in the first half may have moved
 * up from far below. `undefined`: the page has to replace all rows.
 */
function mergeFirstPage<Row>(
  state: PagedRows<Row>,
  { rows: page, receivedCount, hasMore }: WholePage<Row>,
  keyOf: (row: Row) => string,
): PagedRows<Row> | undefined {
  const isMostlyHidden = page.length * 2 < receivedCount
  const oldKeys = state.rows.map(keyOf)
  const oldPositions = page.map((row) => oldKeys.indexOf(keyOf(row)))
  const isFound = (position: number) => position >= 0
  const lastFoundIndex =
    oldPositions.slice(Math.floor(page.length / 2)).findLast(isFound) ?? Infinity
  const lastReplacedIndex = isMostlyHidden ? -1 : lastFoundIndex
  // Replace all if the page is the whole list, or has few of the old rows, such as only an advert.
  if (!hasMore || lastReplacedIndex >= 2 * oldPositions.filter(isFound).length) return undefined
  const rows = dropRepeatedRows([...page, ...state.rows.slice(lastReplacedIndex + 1)], [], keyOf)
  const newOnTopCount = rows.findIndex((row) => oldKeys.includes(keyOf(row)))
  return {
    ...state,
    // Stay `ended`: a list with few visible rows would load further pages after every refetch.
    phase: state.hasEnded ? 'ended' : 'ready',
    rows,
    problem: undefined,
    isStale: false,
    // New rows do not increase the offset, as it may include them already. At worst the next page
    // repeats some rows, which is harmless.
    offset: Math.max(receivedCount, state.offset + Math.min(0, rows.length - state.rows.length)),
    pageCount: Math.max(1, state.pageCount),
    addedOnTopCount: state.addedOnTopCount + Math.max(0, newOnTopCount),
    pagesWithoutNewRows: 0,
  }
}

/** Whether to load further pages, although the last `pagesWithoutNewRows` pages had none. */
function shouldLoadMore<Row>(
  { rows }: PagedRows<Row>,
  { rows: page, receivedCount }: WholePage<Row>,
  pagesWithoutNewRows: number,
  keyOf: (row: Row) => string,
): boolean {
  const [first] = rows
  const [firstOfPage] = page
  const repeatsFirstPage = first && firstOfPage && keyOf(first) === keyOf(firstOfPage)
  if (repeatsFirstPage) return pagesWithoutNewRows <= MAX_REPEATED_PAGES
  return (
    pagesWithoutNewRows <
    (receivedCount && !page.length ? MAX_HIDDEN_PAGES : MAX_PAGES_WITHOUT_NEW_ROWS)
  )
}

function applyPage<Row>(
  state: PagedRows<Row>,
  page: WholePage<Row>,
  keyOf: (row: Row) => string,
  mergePage?: (rows: Row[], page: Row[]) => Row[],
): PagedRows<Row> {
  const isNextPage = state.phase === 'loadingMore'
  const keepsRows = isNextPage || (mergePage !== undefined && state.phase === 'loading')
  const previousRows = keepsRows ? state.rows : []
  const rows = (mergePage ?? appendNewRows(keyOf))(previousRows, page.rows)
  const pagesWithoutNewRows =
    rows === previousRows ? (isNextPage ? state.pagesWithoutNewRows : 0) + 1 : 0
  const hasEnded = !page.hasMore || !shouldLoadMore(state, page, pagesWithoutNewRows, keyOf)
  return {
    ...state,
    phase: hasEnded ? 'ended' : 'ready',
    hasEnded,
    rows,
    problem: undefined,
    isStale: isNextPage && state.isStale,
    offset: (isNextPage ? state.offset : 0) + page.receivedCount,
    pageCount: (isNextPage ? state.pageCount : 0) + 1,
    refreshCount: state.refreshCount + Number(state.phase === 'refreshing'),
    addedOnTopCount: isNextPage ? state.addedOnTopCount : 0,
    pagesWithoutNewRows,
  }
}

export function reduceList<Row>(state: PagedRows<Row>, action: ListAction<Row>): PagedRows<Row> {
  if (action.type === 'changed') {
    const rows = action.change(state.rows)
    if (rows === state.rows) return state
    // The server usually lacks removed rows too: start the next page earlier. Repeated rows do no
    // harm.
    const removedCount = Math.max(0, state.rows.length - rows.length)
    const newOnTopCount = rows.indexOf(state.rows[0] as Row)
    return {
      ...state,
      rows,
      offset: Math.max(0, state.offset - removedCount),
      addedOnTopCount: state.addedOnTopCount + Math.max(0, newOnTopCount),
    }
  }
  if (action.type === 'started') {
    const { loadId, phase, isSilentRefresh } = action
    if (phase === 'loading') return { ...INITIAL_LIST, loadId, rows: action.rows ?? [] }
    // A silent refetch or the next page does not hide the message that the rows may be old.
    const isStale = (isSilentRefresh || phase === 'loadingMore') && state.isStale
    const problem = isSilentRefresh && isStale ? state.problem : undefined
    return { ...state, loadId, phase, isSilentRefresh, problem, isStale }
  }
  if (action.loadId !== state.loadId) return state
  if (action.type === 'late') {
    const { cachedRows } = action
    if (state.phase !== 'loading' || state.rows.length || !cachedRows?.length) return state
    // Turn this load into a silent refresh, so that its page does not move the rows being read.
    return {
      ...state,
      phase: 'refreshing',
      isSilentRefresh: true,
      rows: cachedRows.slice(0, SHOWN_WHILE_LATE),
    }
  }
  if (action.type === 'arrived') {
    const { keyOf, mergePage } = action
    const { rows, receivedCount = rows.length, hasMore = receivedCount > 0 } = action.page
    const page = { rows, receivedCount, hasMore }
    const isRefetch = state.phase === 'refreshing' && state.isSilentRefresh && !mergePage
    return (
      (isRefetch && mergeFirstPage(state, page, keyOf)) || applyPage(state, page, keyOf, mergePage)
    )
  }
  if (state.phase === 'loadingMore') {
    return { ...state, phase: 'moreFailed', problem: action.problem }
  }
  const cachedRows = action.cachedRows ?? []
  const showsCache = state.phase === 'refreshing' && !state.offset
  const current = showsCache ? [...state.rows, ...cachedRows.slice(SHOWN_WHILE_LATE)] : state.rows
  const rows = state.rows.length && !action.isPreviousList ? current : cachedRows
  return {
    ...state,
    phase: 'failed',
    rows,
    offset: state.offset || rows.length,
    problem: action.problem,
    isStale: true,
  }
}

/** The first page or a refresh failed, so the rows may be old. */
export const isOutdated = ({ isStale = false }: PagedRows<unknown>): boolean => isStale

/**
 * Why a list shows no rows. `none`: it has loaded and is empty. `isStale` is set if the first page
 * or a refresh has failed.
 */
export function getEmptyReason({
  phase,
  problem,
  isStale,
  isSilentRefresh,
}: PagedRows<unknown>): 'waiting' | 'failed' | 'none' {
  if (problem || isStale) return 'failed'
  // A silent refresh of an empty list: it had loaded before.
  return phase === 'ready' || phase === 'ended' || isSilentRefresh ? 'none' : 'waiting'
}

/** Whether to load the next page without scrolling: too few rows, or none new in the last page. */
export const needsNextPage = <Row>(
  { phase, rows, pagesWithoutNewRows }: PagedRows<Row>,
  minRows: number,
): boolean => phase === 'ready' && (rows.length < minRows || pagesWithoutNewRows > 0)
