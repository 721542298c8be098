import type { Id } from './types'

/** The id as a string, as the server expects it in a request body. */
export const idToString = (id?: Id | null): string | undefined =>
  id === undefined || id === null ? undefined : String(id)
