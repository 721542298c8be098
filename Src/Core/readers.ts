import { type AnyRecord, isRecord } from './records'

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

export const text: Reader<string> = (value) =>
  typeof value === 'string' || Number.isFinite(value) ? String(value) : undefined

export const id: Reader<string | number> = (value) =>
  typeof value === 'number' && Number.isFinite(value) ? value : text(value)

export const number: Reader<number> = (value) => {
  const found = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof found === 'number' && Number.isFinite(found) ? found : undefined
}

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

/** What a record leaves out, or holds in a form that cannot be used, is taken from `defaults`. */
export const withDefaults =
  <T extends object>(read: Reader<T>, defaults: Partial<T>): Reader<T> =>
  (value) => {
    const found = read(value)
    return found && { ...defaults, ...found }
  }
