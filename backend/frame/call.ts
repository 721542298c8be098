import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Person } from '../state/person'
import type { ServerState } from '../state/serverState'
import type { Session } from '../state/sessions'
import type { Fields, SentFile } from './forms'
import { HttpError } from './httpError'

export type Device = { id: string; name: string }

const maxEntries = 100

/** One request of the app: its sender, fields and files, and the data that it works on. */
export class Call {
  constructor(
    readonly state: ServerState,
    readonly request: FastifyRequest,
    readonly reply: FastifyReply,
    /** The signed-in person; undefined for guests and in calls that ignore the access token. */
    readonly viewer: Person | undefined,
    readonly session: Session | undefined,
    readonly device: Device | undefined,
    /** Form or JSON fields, merged over the query parameters. */
    readonly fields: Fields,
    readonly sentFiles: SentFile[],
  ) {}

  /** A copy of the call with other fields, to reuse functions that read fields from a call. */
  withFields(fields: Fields): Call {
    const { state, request, reply, viewer, session, device, sentFiles } = this
    return new Call(state, request, reply, viewer, session, device, fields, sentFiles)
  }

  /** The signed-in person. Answers 401 to guests. */
  get me(): Person {
    if (!this.viewer) throw new HttpError(401, 'Please sign in first')
    return this.viewer
  }

  /** A path parameter: "id" for `:id`. */
  param(name: string): string {
    return (this.request.params as Record<string, string>)[name] ?? ''
  }

  has(name: string): boolean {
    return this.fields[name] !== undefined && this.fields[name] !== null
  }

  /** The field's text, not trimmed; undefined if it is missing, '' if it was cleared. */
  text(name: string): string | undefined {
    const value = this.fields[name]
    if (value === undefined || value === null) return undefined
    if (typeof value === 'object') throw new HttpError(400, `The field "${name}" must be a text.`)
    return String(value)
  }

  required(name: string): string {
    const value = this.text(name)
    if (!value?.trim()) throw new HttpError(400, `Please fill in "${name}".`)
    return value
  }

  number(name: string): number | undefined {
    const text = this.text(name)
    if (text === undefined || text.trim() === '') return undefined
    const value = Number(text)
    if (!Number.isFinite(value)) throw new HttpError(400, `The field "${name}" must be a number.`)
    return value
  }

  flag(name: string): boolean | undefined {
    const text = this.text(name)?.toLowerCase()
    if (text === undefined || text === '') return undefined
    return text === 'true' || text === '1'
  }

  choice<T extends string>(name: string, allowed: readonly T[]): T | undefined {
    const text = this.text(name)
    if (text === undefined || text === '') return undefined
    const chosen = allowed.find((value) => value === text)
    if (!chosen) throw new HttpError(400, `Please choose one of these: ${allowed.join(', ')}.`)
    return chosen
  }

  /** A list or an object. Forms send it as JSON text, which is parsed. */
  json(name: string): unknown {
    const value = this.fields[name]
    if (typeof value !== 'string') return value ?? undefined
    if (value.trim() === '') return undefined
    try {
      return JSON.parse(value)
    } catch {
      throw new HttpError(400, `The field "${name}" could not be read.`)
    }
  }

  /** A list of strings, sent as JSON, as repeated fields or separated by commas. */
  texts(name: string): string[] | undefined {
    const value = this.fields[name]
    const isCommaSeparated = typeof value === 'string' && !value.trim().startsWith('[')
    const list = isCommaSeparated ? value.split(',').filter(Boolean) : this.json(name)
    if (list === undefined) return undefined
    const isList = Array.isArray(list) && list.every((entry) => typeof entry !== 'object')
    if (!isList) throw new HttpError(400, `The field "${name}" must be a list.`)
    return list.map(String)
  }

  /**
   * The changes of an edit: reads those fields of `readers` that were sent, and skips the others.
   * An empty text clears the field.
   */
  readChanges<T>(readers: { [Name in keyof T]: (name: string) => T[Name] }): Partial<T> {
    const changes: Partial<T> = {}
    for (const name of Object.keys(readers) as (keyof T & string)[])
      if (this.has(name)) changes[name] = this.text(name) === '' ? undefined : readers[name](name)
    return changes
  }

  file(field: string): SentFile | undefined {
    return this.files(field)[0]
  }

  files(field: string): SentFile[] {
    return this.sentFiles.filter((file) => file.field === field)
  }

  /** Stores the uploaded file of this field and returns its URL. */
  saveFile(field: string): string | undefined {
    return this.saveFiles(field)[0]
  }

  saveFiles(field: string): string[] {
    return this.files(field).map((file) => this.state.services.saveMedia(this.state, file))
  }

  get limit(): number {
    const limit = Math.floor(this.number('limit') ?? 20)
    return Math.min(Math.max(limit, 1), maxEntries)
  }

  /** Index of the first requested entry of a list. The app sends `offset` or `page`. */
  get offset(): number {
    const page = this.number('page') ?? 1
    return Math.max(Math.floor(this.number('offset') ?? (page - 1) * this.limit), 0)
  }

  /** The requested page of a list. */
  paginate<T>(list: T[]): T[] {
    return list.slice(this.offset, this.offset + this.limit)
  }
}
