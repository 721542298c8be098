/** The rows `first` to `end - 1`. */
export interface RowRange {
  first: number
  end: number
}

/** Heights of rows by key: measured, or estimated, if possible from rows of the same type. */
export class RowHeights {
  private measured = new Map<string, number>()
  private estimates = new Map<string, number>()
  private totalsByType = new Map<string, { sum: number; count: number }>()
  private overallTotal = { sum: 0, count: 0 }

  has(key: string): boolean {
    return this.measured.has(key)
  }

  set(key: string, type: string, height: number): void {
    const previous = this.measured.get(key)
    let typeTotal = this.totalsByType.get(type)
    if (!typeTotal) {
      typeTotal = { sum: 0, count: 0 }
      this.totalsByType.set(type, typeTotal)
    }
    for (const total of [typeTotal, this.overallTotal]) {
      total.sum += height - (previous ?? 0)
      if (previous === undefined) total.count++
    }
    this.measured.set(key, height)
    this.estimates.delete(key)
  }

  /**
   * A row's height, measured or estimated. `keepsEstimate`: returns the last estimate again,
   * as a better one would move the rows below.
   */
  get(key: string, type: string, keepsEstimate: boolean): number {
    const height = this.measured.get(key) ?? (keepsEstimate ? this.estimates.get(key) : undefined)
    if (height !== undefined) return height
    const { sum, count } = this.totalsByType.get(type) ?? this.overallTotal
    const estimate = count > 0 ? sum / count : 100
    this.estimates.set(key, estimate)
    return estimate
  }
}

/** `tops[i]` is where row i begins; the last entry is the end of the last row. */
export function rowsBetween(tops: ArrayLike<number>, from: number, to: number): RowRange {
  const count = tops.length - 1
  const first = Math.min(findRowAt(tops, from), Math.max(0, count - 1))
  let end = first
  while (end < count && (tops[end] ?? 0) < to) end++
  return { first, end: Math.min(count, Math.max(end, first + 1)) }
}

/** The index of the row at an offset; the row count if the offset is below the last row. */
function findRowAt(tops: ArrayLike<number>, offset: number): number {
  let low = 0
  let high = tops.length - 1
  while (low < high) {
    const middle = (low + high + 1) >> 1
    if ((tops[middle] ?? 0) <= offset) low = middle
    else high = middle - 1
  }
  return low
}

interface RenderGoals {
  /** Rows in the visible part: needed at once. */
  visible: RowRange
  /** Rows to render step by step when there is time. */
  target: RowRange
  /** Rendered rows are kept within this range, and may be removed outside it. */
  keepWithin: RowRange
  isScrollingDown: boolean
  /** How many `target` rows to add at a time. */
  batchSize: number
}

/**
 * Which rows to render next, on the way from `rendered` to `target`; `null`: no change. Rendered
 * rows outside `keepWithin` may be removed.
 */
export function nextRange(
  rendered: RowRange,
  { visible, target, keepWithin, isScrollingDown, batchSize }: RenderGoals,
) {
  if (visible.first < rendered.first || visible.end > rendered.end) {
    const touching = visible.first <= rendered.end && visible.end >= rendered.first
    return { range: touching ? clamp(union(rendered, visible), keepWithin) : visible, urgent: true }
  }
  // Removes at most as many rows as it adds.
  const { first, end } = rendered
  const below = Math.min(batchSize, target.end - end)
  const above = Math.min(batchSize, first - target.first)
  if (below > 0 && (isScrollingDown || above <= 0)) {
    const removedCount = Math.min(below, Math.max(0, keepWithin.first - first))
    return { range: { first: first + removedCount, end: end + below }, urgent: false }
  }
  if (above <= 0) return null
  const removedCount = Math.min(above, Math.max(0, end - keepWithin.end))
  return { range: { first: first - above, end: end - removedCount }, urgent: false }
}

const union = (a: RowRange, b: RowRange): RowRange => ({
  first: Math.min(a.first, b.first),
  end: Math.max(a.end, b.end),
})

const clamp = (range: RowRange, limits: RowRange): RowRange => ({
  first: Math.max(range.first, limits.first),
  end: Math.min(range.end, limits.end),
})

const MAX_NEW_ROWS = 3

/**
 * Which rows to render after the data has changed. Finds the largest cluster of rows that were
 * rendered before (the survivors), with at most a few new rows in between. Returns that cluster if
 * it has most of them, otherwise `initialCount` rows from the same index on.
 */
export function rangeAfterChange<T>(
  renderedKeys: readonly string[],
  from: number,
  data: readonly T[],
  keyOf: (row: T) => string,
  initialCount = INITIAL_ROWS,
): RowRange {
  const to = from + renderedKeys.length
  const isAt = (key: string | undefined, index: number) =>
    index in data && keyOf(data[index] as T) === key
  if (renderedKeys.length > 0 && isAt(renderedKeys[0], from) && isAt(renderedKeys.at(-1), to - 1)) {
    return { first: from, end: to }
  }
  const keySet = new Set(renderedKeys)
  let cluster = { first: 0, end: 0, survivors: 0 }
  let largestCluster = cluster
  data.forEach((row, index) => {
    if (!keySet.has(keyOf(row))) return
    const survivors = cluster.survivors + 1
    const hasFewNewRows = index - cluster.first < survivors + MAX_NEW_ROWS
    cluster =
      survivors > 1 && hasFewNewRows
        ? { first: cluster.first, end: index + 1, survivors }
        : { first: index, end: index + 1, survivors: 1 }
    if (cluster.survivors > largestCluster.survivors) largestCluster = cluster
  })
  if (largestCluster.survivors > renderedKeys.length / 2)
    return { first: largestCluster.first, end: largestCluster.end }
  const start = Math.min(from, Math.max(0, data.length - 1))
  return { first: start, end: Math.min(data.length, start + initialCount) }
}

/** How many rows to render while heights are unknown. Other visible ones follow before painting. */
export const INITIAL_ROWS = 2
