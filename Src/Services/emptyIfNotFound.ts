import { isNotFound } from '@/Core/Network'

/** For the failure of a list: some servers find none as long as it has no entries. */
export function emptyIfNotFound(failure: unknown): [] {
  if (isNotFound(failure)) return []
  throw failure
}
