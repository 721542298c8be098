/** The rows `first` to `end - 1`. */
export interface Span {
  first: number
  end: number
}

/** Heights of rows by key: measured, or estimated, if possible from rows of the same type. */
export class RowHeights {
  private measured = new Map<string, number>()
  private guessed = new Map<string, number>()
  private types = new Map<string, { sum: number; count: number }>()
  private all = { sum: 0, count: 0 }

  has(key: string): boolean {
    return this.measured.has(key)
  }

  set(key: string, type: string, height: number): void {
    const before = this.measured.get(key)
    let ofType = this.types.get(type)
    if (!ofType) {
      ofType = { sum: 0, count: 0 }
      this.types.set(type, ofType)
    }
    for (const total of [ofType, this.all]) {
      total.sum += height - (before ?? 0)
      if (before === undefined) total.count++
    }
    this.measured.set(key, height)
    this.guessed.delete(key)
  }

  /**
   * A row's height, measured or estimated. `settled`: returns the last estimate again, as a better
   * one would move the rows below.
   */
  get(key: string, type: string, settled: boolean): number {
    const known = this.measured.get(key) ?? (settled ? this.guessed.get(key) : undefined)
    if (known !== undefined) return known
    const { sum, count } = this.types.get(type) ?? this.all
    const guess = count > 0 ? sum / count : 100
    this.guessed.set(key, guess)
    return guess
  }
}

/** `tops[i]` is where row i begins; the last entry is the end of the last row. */
export function rowsBetween(tops: ArrayLike<number>, from: number, to: number): Span {
  const count = tops.length - 1
  const first = Math.min(lastAtOrAbove(tops, from), Math.max(0, count - 1))
  let end = first
  while (end < count && (tops[end] ?? 0) < to) end++
  return { first, end: Math.min(count, Math.max(end, first + 1)) }
}

function lastAtOrAbove(tops: ArrayLike<number>, offset: number): number {
  let low = 0
  let high = tops.length - 1
  while (low < high) {
    const middle = (low + high + 1) >> 1
    if ((tops[middle] ?? 0) <= offset) low = middle
    else high = middle - 1
  }
  return low
}

interface Wishes {
  /** Rows in the visible part: needed at once. */
  shown: Span
  /** Rows to render step by step when there is time. */
  wanted: Span
  /** Rows outside this span may be removed. */
  kept: Span
  down: boolean
  /** How many `wanted` rows to add at a time. */
  step: number
}

/** Which rows to render next, on the way from those rendered to those wanted; `null`: no change. */
export function nextSpan(drawn: Span, { shown, wanted, kept, down, step }: Wishes) {
  if (shown.first < drawn.first || shown.end > drawn.end) {
    const touching = shown.first <= drawn.end && shown.end >= drawn.first
    return { span: touching ? within(union(drawn, shown), kept) : shown, urgent: true }
  }
  // Removes at most as many rows as it adds.
  const { first, end } = drawn
  const below = Math.min(step, wanted.end - end)
  const above = Math.min(step, first - wanted.first)
  if (below > 0 && (down || above <= 0)) {
    const left = Math.min(below, Math.max(0, kept.first - first))
    return { span: { first: first + left, end: end + below }, urgent: false }
  }
  if (above <= 0) return null
  const left = Math.min(above, Math.max(0, end - kept.end))
  return { span: { first: first - above, end: end - left }, urgent: false }
}

const union = (a: Span, b: Span): Span => ({
  first: Math.min(a.first, b.first),
  end: Math.max(a.end, b.end),
})

const within = (span: Span, limits: Span): Span => ({
  first: Math.max(span.first, limits.first),
  end: Math.min(span.end, limits.end),
})

const MOST_NEW = 3

/**
 * Which rows to render after the data has changed: those rendered before, if most of them are still
 * together with at most a few new rows in between. Otherwise `afresh` rows from the same index on.
 */
export function spanAfterChange<T>(
  drawn: readonly string[],
  from: number,
  data: readonly T[],
  keyOf: (row: T) => string,
  afresh = FIRST_ROWS,
): Span {
  const to = from + drawn.length
  const isAt = (key: string | undefined, index: number) =>
    index in data && keyOf(data[index] as T) === key
  if (drawn.length > 0 && isAt(drawn[0], from) && isAt(drawn.at(-1), to - 1)) {
    return { first: from, end: to }
  }
  const before = new Set(drawn)
  let together = { first: 0, end: 0, survivors: 0 }
  let most = together
  data.forEach((row, index) => {
    if (!before.has(keyOf(row))) return
    const survivors = together.survivors + 1
    const isNear = index - together.first < survivors + MOST_NEW
    together =
      survivors > 1 && isNear
        ? { first: together.first, end: index + 1, survivors }
        : { first: index, end: index + 1, survivors: 1 }
    if (together.survivors > most.survivors) most = together
  })
  if (most.survivors > drawn.length / 2) return { first: most.first, end: most.end }
  const start = Math.min(from, Math.max(0, data.length - 1))
  return { first: start, end: Math.min(data.length, start + afresh) }
}

/** How many rows to render while heights are unknown. Other visible ones follow before painting. */
export const FIRST_ROWS = 2
