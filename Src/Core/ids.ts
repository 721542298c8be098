import type { Id } from './types'

/** An id as the server expects it in a body; none stays none. */
export const idText = (id?: Id | null): string | undefined =>
  id === undefined || id === null ? undefined : String(id)
