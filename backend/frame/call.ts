import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Person } from '../world/person'
import type { Session } from '../world/sessions'
import type { World } from '../world/world'
import type { Fields, SentFile } from './forms'
import { Refusal } from './refusal'

export type Device = { id: string; name: string }

const mostEntries = 100

/** One call of the app: who sends it, with what, and the world it works on. */
export class Call {
  constructor(
    readonly world: World,
    readonly request: FastifyRequest,
    readonly reply: FastifyReply,
    /** The person behind the bearer, if there is one. */
    readonly viewer: Person | undefined,
    readonly session: Session | undefined,
    readonly device: Device | undefined,
    /** What was sent: form or JSON fields, over those of the address. */
    readonly fields: Fields,
    readonly sentFiles: SentFile[],
  ) {}

  /** The same call with other fields, for what comes in a form of its own. */
  withFields(fields: Fields): Call {
    const { world, request, reply, viewer, session, device, sentFiles } = this
    return new Call(world, request, reply, viewer, session, device, fields, sentFiles)
  }

  /** The person behind the bearer, for calls that need one. */
  get me(): Person {
    if (!this.viewer) throw new Refusal(401, 'Please sign in first')
    return this.viewer
  }

  /** A part of the path: `:id`. */
  param(name: string): string {
    return (this.request.params as Record<string, string>)[name] ?? ''
  }

  has(name: string): boolean {
    return this.fields[name] !== undefined && this.fields[name] !== null
  }

  /** The text as sent, blanks included. Missing fields give undefined, cleared ones ''. */
  text(name: string): string | undefined {
    const value = this.fields[name]
    if (value === undefined || value === null) return undefined
    if (typeof value === 'object') throw new Refusal(400, `The field "${name}" must be a text.`)
    return String(value)
  }

  needed(name: string): string {
    const value = this.text(name)
    if (!value?.trim()) throw new Refusal(400, `Please fill in "${name}".`)
    return value
  }

  number(name: string): number | undefined {
    const text = this.text(name)
    if (text === undefined || text.trim() === '') return undefined
    const value = Number(text)
    if (!Number.isFinite(value)) throw new Refusal(400, `The field "${name}" must be a number.`)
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
    if (!chosen) throw new Refusal(400, `Please choose one of these: ${allowed.join(', ')}.`)
    return chosen
  }

  /** A list or record. In forms it comes as JSON text. */
  json(name: string): unknown {
    const value = this.fields[name]
    if (typeof value !== 'string') return value ?? undefined
    if (value.trim() === '') return undefined
    try {
      return JSON.parse(value)
    } catch {
      throw new Refusal(400, `The field "${name}" could not be read.`)
    }
  }

  /** A list of texts: JSON, several fields of one name, or joined by ",". */
  texts(name: string): string[] | undefined {
    const value = this.fields[name]
    const isJoined = typeof value === 'string' && !value.trim().startsWith('[')
    const list = isJoined ? value.split(',').filter(Boolean) : this.json(name)
    if (list === undefined) return undefined
    const isList = Array.isArray(list) && list.every((entry) => typeof entry !== 'object')
    if (!isList) throw new Refusal(400, `The field "${name}" must be a list.`)
    return list.map(String)
  }

  /**
   * What an edit changes: the sent ones of these fields, each read by its own function. An empty
   * text clears its field.
   */
  changes<T>(readers: { [Name in keyof T]: (name: string) => T[Name] }): Partial<T> {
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

  /** Keeps the file of this field and gives its address. */
  saveFile(field: string): string | undefined {
    return this.saveFiles(field)[0]
  }

  saveFiles(field: string): string[] {
    return this.files(field).map((file) => this.world.outside.saveMedia(this.world, file))
  }

  get limit(): number {
    const limit = Math.floor(this.number('limit') ?? 20)
    return Math.min(Math.max(limit, 1), mostEntries)
  }

  /** Where the wanted stretch of a list begins, whether `offset` or `page` names it. */
  get offset(): number {
    const page = this.number('page') ?? 1
    return Math.max(Math.floor(this.number('offset') ?? (page - 1) * this.limit), 0)
  }

  /** The wanted stretch of a list. */
  paged<T>(list: T[]): T[] {
    return list.slice(this.offset, this.offset + this.limit)
  }
}
