import type { Id } from './types'

/** The one id by which people are compared: the text id, else the number, as text. */
export function personId(person?: { user_id?: Id | null; id?: Id | null } | null): string | null {
  const id = person?.user_id ?? person?.id
  return id === undefined || id === null ? null : String(id)
}
