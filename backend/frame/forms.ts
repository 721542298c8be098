import '@fastify/multipart'
import type { FastifyRequest } from 'fastify'
import { HttpError } from './httpError'

export type SentFile = { field: string; name: string; mimeType: string; buffer: Buffer }
export type Fields = Record<string, unknown>

export const maxFileBytes = 100 * 1024 * 1024

/** Collects repeated fields, and those named `name[]`, in a list. */
function addField(fields: Fields, sentName: string, value: unknown) {
  const name = sentName.replace(/\[\]$/, '')
  const existing = fields[name]
  if (existing === undefined) fields[name] = sentName.endsWith('[]') ? [value] : value
  else fields[name] = Array.isArray(existing) ? [...existing, value] : [existing, value]
}

export async function readForm(request: FastifyRequest) {
  const fields: Fields = Object.create(null)
  const files: SentFile[] = []
  try {
    for await (const part of request.parts()) {
      if (part.type === 'field') addField(fields, part.fieldname, part.value)
      else
        files.push({
          field: part.fieldname.replace(/\[\]$/, ''),
          name: part.filename || 'file',
          mimeType: part.mimetype,
          buffer: await part.toBuffer(),
        })
    }
  } catch (error) {
    // Errors for exceeded limits have a status code; those for malformed forms have none.
    throw (error as { statusCode?: number }).statusCode ? error : unreadableRequestError()
  }
  return { fields, files }
}

const unreadableRequestError = () => new HttpError(400, 'This request could not be read.')

export function readJson(text: string): Fields {
  if (text.trim() === '') return {}
  try {
    const value: unknown = JSON.parse(text)
    if (value && typeof value === 'object' && !Array.isArray(value)) return value as Fields
  } catch {
    // Malformed JSON is refused below, like JSON that is not an object.
  }
  throw unreadableRequestError()
}
