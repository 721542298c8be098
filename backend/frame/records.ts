import { runAfterSimulatedDelay } from './delay'
import { HttpError } from './httpError'

export type Id = string | number

/**
 * Records of one kind, in the order in which they were added. `find` accepts a record's `id`, as a
 * number or a text, or one of its `otherIds`. Texts of digits only are always taken for an `id`.
 */
export class Records<T extends { id: Id }> {
  private readonly byId = new Map<string, T>()
  private highestId = 0

  constructor(
    /** The kind of record in error messages: "This post is not available." */
    private readonly noun: string,
    private readonly otherIds: (record: T) => (string | undefined)[] = () => [],
  ) {}

  /** Returns a new unused number on each call. */
  newId(): number {
    this.highestId += 1
    return this.highestId
  }

  add(record: T): T {
    if (typeof record.id === 'number') this.highestId = Math.max(this.highestId, record.id)
    runAfterSimulatedDelay(() => this.byId.set(String(record.id), record))
    return record
  }

  remove(record: T) {
    this.byId.delete(String(record.id))
  }

  find(id: Id | undefined | null): T | undefined {
    if (id === undefined || id === null || id === '') return undefined
    const text = String(id)
    const record = this.byId.get(text)
    if (record || /^\d+$/.test(text)) return record
    return this.findFirst((candidate) => this.otherIds(candidate).includes(text))
  }

  /** Like `find`, but answers 404 if there is no such record. */
  get(id: Id | undefined | null): T {
    const record = this.find(id)
    if (!record) throw new HttpError(404, `This ${this.noun} is not available.`)
    return record
  }

  findFirst(matches: (record: T) => boolean): T | undefined {
    for (const record of this.byId.values()) if (matches(record)) return record
    return undefined
  }

  where(matches: (record: T) => boolean): T[] {
    return this.all().filter(matches)
  }

  all(): T[] {
    return [...this.byId.values()]
  }

  newestFirst(): T[] {
    return this.all().reverse()
  }

  last(): T | undefined {
    return this.all().at(-1)
  }
}

interface Dated {
  id: number
  created_at: string
}

/** Sorts by date, newest first. Sample records are not added in the order of their dates. */
export const byNewest = (a: Dated, b: Dated): number =>
  b.created_at.localeCompare(a.created_at) || b.id - a.id
