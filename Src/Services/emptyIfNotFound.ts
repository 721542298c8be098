import { isNotFound } from '@/Core/Network'

/** For the `catch` of a list request: some servers answer 404 while the list is empty. */
export function emptyIfNotFound(failure: unknown): [] {
  if (isNotFound(failure)) return []
  throw failure
}
