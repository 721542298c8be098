import { type AnyRecord, isRecord } from './records'
import { shortText, withoutPiles } from './shortText'

/** Parses any value into a `T`; `undefined` if it is unusable. */
export type Reader<T> = (value: unknown) => T | undefined

/** The value itself if it is an object, else an empty one. */
export const recordIn = (value: unknown): AnyRecord => (isRecord(value) ? value : {})

/** The value itself if it is an array, else the first array in its fields `names`, else []. */
export function listIn(value: unknown, ...names: string[]): unknown[] {
  if (Array.isArray(value)) return value
  const record = recordIn(value)
  return names.map((name) => record[name]).find(Array.isArray) ?? []
}

export const text: Reader<string> = (value) => {
  if (typeof value === 'string') return withoutPiles(value)
  return Number.isFinite(value) ? String(value) : undefined
}

/** Like `text`, but "" instead of `undefined`. */
export const textOf = (value: unknown): string => text(value) ?? ''

/** The trimmed text; `undefined` if it is empty. */
export const filled: Reader<string> = (value) => textOf(value).trim() || undefined

const MOST_LETTERS = 100

/** Trims a name and cuts it after 100 characters: the rest never fits, but is slow to render. */
export const shortName: Reader<string> = (value) => {
  const name = text(value)?.trim()
  return name && shortText(name, MOST_LETTERS)
}

/** Trimmed and in lower case, to compare words that the server sends as "video" or "VIDEO". */
export const wordOf = (value: unknown): string => textOf(value).trim().toLowerCase()

export const id: Reader<string | number> = (value) =>
  typeof value === 'number' && Number.isFinite(value) ? value : text(value)

export const number: Reader<number> = (value) => {
  const found = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof found === 'number' && Number.isFinite(found) ? found : undefined
}

/** A count as a whole number; 0 if it is negative or unreadable. */
export const countOf = (value: unknown): number => Math.max(0, Math.floor(number(value) ?? 0))

const YES = [true, 1, '1', 'true', 'yes', 'on']

export const flag: Reader<boolean> = (value) =>
  value === undefined || value === null
    ? undefined
    : YES.includes(typeof value === 'string' ? value.trim().toLowerCase() : (value as boolean))

export const oneOf =
  <T extends string>(...known: T[]): Reader<T> =>
  (value) =>
    known.find((one) => one === value)

export const listOf =
  <T>(read: Reader<T>): Reader<T[]> =>
  (value) =>
    Array.isArray(value) ? value.map(read).filter((entry) => entry !== undefined) : undefined

type Fields<T> = { [Name in keyof T]-?: Reader<NonNullable<T[Name]>> }

/** Reads the given fields of an object; `undefined` if a `needed` one is missing or unusable. */
export function recordOf<T extends object>(
  fields: Fields<T>,
  needed: readonly (keyof T)[] = [],
): Reader<T> {
  const readers = Object.entries(fields) as [keyof T & string, Reader<unknown>][]
  return (value) => {
    if (!isRecord(value)) return undefined
    const found: Partial<Record<keyof T, unknown>> = {}
    for (const [name, read] of readers) {
      const given = value[name]
      const usable = given === undefined || given === null ? undefined : read(given)
      if (usable !== undefined) found[name] = usable
    }
    return needed.every((name) => found[name] !== undefined) ? (found as T) : undefined
  }
}

/**
 * Copies a record and runs the named fields through their readers: unusable values become
 * `undefined`, null stays.
 */
export function cleaned(raw: AnyRecord, kinds: readonly [Reader<unknown>, string][]): AnyRecord {
  const record = { ...raw }
  for (const [read, fields] of kinds) {
    for (const name of fields.split(' ')) {
      if (record[name] !== undefined && record[name] !== null) record[name] = read(record[name])
    }
  }
  return record
}

/** A reader that takes missing or unusable fields from `defaults`. */
export const withDefaults =
  <T extends object>(read: Reader<T>, defaults: Partial<T>): Reader<T> =>
  (value) => {
    const found = read(value)
    return found && { ...defaults, ...found }
  }

/** Parses a string that holds a JSON object. Other strings give `undefined`, other values stay. */
export function documentIn(value: unknown): unknown {
  if (typeof value !== 'string') return value
  if (!/^\s*\{/.test(value)) return undefined
  try {
    return JSON.parse(value)
  } catch {
    return undefined
  }
}

/** Where a value may be in a record: paths such as ['user', 'name'], in order of preference. */
export type FieldPaths = readonly (readonly string[])[]

/** Parses 'user.name author_name' into [['user', 'name'], ['author_name']]. */
export function fieldPaths(list: string): FieldPaths {
  // A plain loop for speed: hundreds of lists are parsed when the app starts.
  const all = []
  for (const name of list.split(' ')) all.push(name.split('.'))
  return all
}

const anything: Reader<unknown> = (value) => value

/** Returns the value at the first path that has a usable one. Null counts as missing. */
export function first<T>(
  source: unknown,
  candidates: FieldPaths,
  read = anything as Reader<T>,
): T | undefined {
  // Plain loops for speed: a page of posts looks up thousands of paths, most of them missing.
  for (let index = 0; index < candidates.length; index++) {
    const steps = candidates[index] as readonly string[]
    let value = source
    for (let step = 0; step < steps.length && value !== undefined && value !== null; step++) {
      value = (value as Record<string, unknown>)[steps[step] as string]
    }
    const found = value === undefined || value === null ? undefined : read(value)
    if (found !== undefined) return found
  }
  return undefined
}

const count: Reader<number> = (value) => {
  const found = number(value)
  return found !== undefined && found >= 0 ? found : undefined
}

/** The first usable count among these fields, not the largest; 0 if there is none. */
export const firstCount = (source: unknown, candidates: FieldPaths): number =>
  first(source, candidates, count) ?? 0
