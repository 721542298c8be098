import { isNotFound } from '@/Core/Network'

/** For the `catch` of a list request: some servers answer 404 while the list is empty. */
export function emptyIfNotFound(error: unknown): [] {
  if (isNotFound(error)) return []
  throw error
}
