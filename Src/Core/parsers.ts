import { type AnyRecord, isRecord } from './records'
import { limitMarks, truncateWithEllipsis } from './shortText'

/** Parses any value into a `T`; `undefined` if it is unusable. */
export type Parser<T> = (value: unknown) => T | undefined

/** The value itself if it is an object, else an empty one. */
export const recordOrEmpty = (value: unknown): AnyRecord => (isRecord(value) ? value : {})

/** The value itself if it is an array, else the first array in its fields `names`, else []. */
export function listOrEmpty(value: unknown, ...names: string[]): unknown[] {
  if (Array.isArray(value)) return value
  const record = recordOrEmpty(value)
  return names.map((name) => record[name]).find(Array.isArray) ?? []
}

export const parseText: Parser<string> = (value) => {
  if (typeof value === 'string') return limitMarks(value)
  return Number.isFinite(value) ? String(value) : undefined
}

/** Like `parseText`, but "" instead of `undefined`. */
export const textOrEmpty = (value: unknown): string => parseText(value) ?? ''

/** The trimmed text; `undefined` if it is empty. */
export const nonEmptyText: Parser<string> = (value) => textOrEmpty(value).trim() || undefined

const MAX_NAME_LENGTH = 100

/** Trims a name and cuts it after 100 characters: the rest never fits, but is slow to render. */
export const parseName: Parser<string> = (value) => {
  const name = parseText(value)?.trim()
  return name && truncateWithEllipsis(name, MAX_NAME_LENGTH)
}

/** Trimmed and in lower case, to compare words that the server sends as "video" or "VIDEO". */
export const lowerCaseText = (value: unknown): string => textOrEmpty(value).trim().toLowerCase()

export const parseId: Parser<string | number> = (value) =>
  typeof value === 'number' && Number.isFinite(value) ? value : parseText(value)

export const parseNumber: Parser<number> = (value) => {
  const converted = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof converted === 'number' && Number.isFinite(converted) ? converted : undefined
}

/** A count as a whole number; 0 if it is negative or unreadable. */
export const countOrZero = (value: unknown): number =>
  Math.max(0, Math.floor(parseNumber(value) ?? 0))

const TRUE_VALUES = [true, 1, '1', 'true', 'yes', 'on']

export const parseBoolean: Parser<boolean> = (value) =>
  value === undefined || value === null
    ? undefined
    : TRUE_VALUES.includes(
        typeof value === 'string' ? value.trim().toLowerCase() : (value as boolean),
      )

export const enumParser =
  <T extends string>(...allowed: T[]): Parser<T> =>
  (value) =>
    allowed.find((entry) => entry === value)

export const listParser =
  <T>(parse: Parser<T>): Parser<T[]> =>
  (value) =>
    Array.isArray(value) ? value.map(parse).filter((entry) => entry !== undefined) : undefined

type FieldParsers<T> = { [Name in keyof T]-?: Parser<NonNullable<T[Name]>> }

/** Reads the given fields of an object; `undefined` if a `required` one is missing or unusable. */
export function recordParser<T extends object>(
  fields: FieldParsers<T>,
  required: readonly (keyof T)[] = [],
): Parser<T> {
  const parsers = Object.entries(fields) as [keyof T & string, Parser<unknown>][]
  return (value) => {
    if (!isRecord(value)) return undefined
    const record: Partial<Record<keyof T, unknown>> = {}
    for (const [name, parse] of parsers) {
      const raw = value[name]
      const parsed = raw === undefined || raw === null ? undefined : parse(raw)
      if (parsed !== undefined) record[name] = parsed
    }
    return required.every((name) => record[name] !== undefined) ? (record as T) : undefined
  }
}

/**
 * Copies a record and runs the named fields through their parsers: unusable values become
 * `undefined`, null stays.
 */
export function parseFields(
  raw: AnyRecord,
  parsers: readonly [Parser<unknown>, string][],
): AnyRecord {
  const record = { ...raw }
  for (const [parse, names] of parsers) {
    for (const name of names.split(' ')) {
      if (record[name] !== undefined && record[name] !== null) record[name] = parse(record[name])
    }
  }
  return record
}

/** A parser that takes missing or unusable fields from `defaults`. */
export const withDefaults =
  <T extends object>(parse: Parser<T>, defaults: Partial<T>): Parser<T> =>
  (value) => {
    const parsed = parse(value)
    return parsed && { ...defaults, ...parsed }
  }

/** Parses a string that holds a JSON object. Other strings give `undefined`, other values stay. */
export function parseJsonObject(value: unknown): unknown {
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
export function fieldPaths(paths: string): FieldPaths {
  // A plain loop for speed: hundreds of lists are parsed when the app starts.
  const split = []
  for (const path of paths.split(' ')) split.push(path.split('.'))
  return split
}

const keepValue: Parser<unknown> = (value) => value

/** Returns the value at the first path that has a usable one. Null counts as missing. */
export function readField<T>(
  record: unknown,
  paths: FieldPaths,
  parse = keepValue as Parser<T>,
): T | undefined {
  // Plain loops for speed: a page of posts looks up thousands of paths, most of them missing.
  for (let index = 0; index < paths.length; index++) {
    const path = paths[index] as readonly string[]
    let value = record
    for (let depth = 0; depth < path.length && value !== undefined && value !== null; depth++) {
      value = (value as Record<string, unknown>)[path[depth] as string]
    }
    const parsed = value === undefined || value === null ? undefined : parse(value)
    if (parsed !== undefined) return parsed
  }
  return undefined
}

const parseCount: Parser<number> = (value) => {
  const parsed = parseNumber(value)
  return parsed !== undefined && parsed >= 0 ? parsed : undefined
}

/** The first usable count among these fields, not the largest; 0 if there is none. */
export const readCount = (record: unknown, paths: FieldPaths): number =>
  readField(record, paths, parseCount) ?? 0
