/** The names a value may have, each with the steps that lead to it. */
export type Names = readonly (readonly string[])[]

/** names('user.name author_name'): looked up in this order. */
export const names = (list: string): Names => list.split(' ').map((name) => name.split('.'))

// A page of posts asks for thousands of names, mostly missing ones: hence the plain loops.
function at(source: unknown, steps: readonly string[]): unknown {
  let value = source
  for (let step = 0; step < steps.length && value !== undefined && value !== null; step++) {
    value = (value as Record<string, unknown>)[steps[step] as string]
  }
  return value
}

/** The first value that is there. Null counts as missing. */
export function first<T>(source: unknown, candidates: Names): T | undefined {
  for (let index = 0; index < candidates.length; index++) {
    const value = at(source, candidates[index] as string[])
    if (value !== undefined && value !== null) return value as T
  }
  return undefined
}

export const textOf = (value: unknown): string =>
  value === undefined || value === null || typeof value === 'object' ? '' : String(value)

export const wordOf = (value: unknown): string => textOf(value).trim().toLowerCase()

/** What a number, a flag or a text spells; NaN for everything else. */
export const numberOf = (value: unknown): number =>
  value === null || typeof value === 'object' ? Number.NaN : Number(value)

const isCount = (value: unknown) => {
  const number = numberOf(value)
  return Number.isFinite(number) && number >= 0
}

/** The first candidate that is a count: not the largest, and 0 when none is. */
export function readMaxCount(source: unknown, candidates: Names): number {
  const found = candidates.map((steps) => at(source, steps)).find(isCount)
  return found === undefined ? 0 : Number(found)
}

export function toBooleanFlag(value: unknown): boolean {
  if (typeof value === 'string') return ['1', 'true', 'yes', 'on'].includes(wordOf(value))
  return value === true || value === 1
}

/** The record in a JSON text. Captions are no JSON, so only what looks like a record is parsed. */
export function documentIn(value: unknown): unknown {
  if (typeof value !== 'string') return value
  if (!/^\s*\{/.test(value)) return undefined
  try {
    return JSON.parse(value)
  } catch {
    return undefined
  }
}
