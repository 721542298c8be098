import { type AnyRecord, isRecord } from './records'
import { shortText, withoutPiles } from './shortText'

/** Takes what can be used for its purpose out of anything; undefined when that is nothing. */
export type Reader<T> = (value: unknown) => T | undefined

/** What a record holds; nothing when it is none. */
export const recordIn = (value: unknown): AnyRecord => (isRecord(value) ? value : {})

/** The entries of a list, which may stand in a record under one of these names. */
export function listIn(value: unknown, ...names: string[]): unknown[] {
  if (Array.isArray(value)) return value
  const record = recordIn(value)
  return names.map((name) => record[name]).find(Array.isArray) ?? []
}

export const text: Reader<string> = (value) => {
  if (typeof value === 'string') return withoutPiles(value)
  return Number.isFinite(value) ? String(value) : undefined
}

/** Empty when there is none. */
export const textOf = (value: unknown): string => text(value) ?? ''

/** A text that says something, without the blanks around it. */
export const filled: Reader<string> = (value) => textOf(value).trim() || undefined

const MOST_LETTERS = 100

/** Names stand in rows, toasts and initials: more of one costs time and is never seen. */
export const shortName: Reader<string> = (value) => {
  const name = text(value)?.trim()
  return name && shortText(name, MOST_LETTERS)
}

/** For comparing words that the server writes in any case. */
export const wordOf = (value: unknown): string => textOf(value).trim().toLowerCase()

export const id: Reader<string | number> = (value) =>
  typeof value === 'number' && Number.isFinite(value) ? value : text(value)

export const number: Reader<number> = (value) => {
  const found = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof found === 'number' && Number.isFinite(found) ? found : undefined
}

/** How many there are: at least none. */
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

/** A record without what `needed` names is none. */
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
 * A record as it was sent, but for what is of no use in the named fields. For records of which many
 * places read many fields; null stays.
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

/** What a record leaves out, or holds in a form that cannot be used, is taken from `defaults`. */
export const withDefaults =
  <T extends object>(read: Reader<T>, defaults: Partial<T>): Reader<T> =>
  (value) => {
    const found = read(value)
    return found && { ...defaults, ...found }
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

/** The names a value may have, each with the steps that lead to it. */
export type FieldPaths = readonly (readonly string[])[]

/** names('user.name author_name'): looked up in this order. */
export function fieldPaths(list: string): FieldPaths {
  // The start reads hundreds of them: hence the plain loop.
  const all = []
  for (const name of list.split(' ')) all.push(name.split('.'))
  return all
}

const anything: Reader<unknown> = (value) => value

/** The first value that is there and can be read. Null counts as missing. */
export function first<T>(
  source: unknown,
  candidates: FieldPaths,
  read = anything as Reader<T>,
): T | undefined {
  // A page of posts asks for thousands of names, mostly missing ones: hence the plain loops.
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

/** The first of them that is a count: not the largest, and 0 when none is. */
export const firstCount = (source: unknown, candidates: FieldPaths): number =>
  first(source, candidates, count) ?? 0
