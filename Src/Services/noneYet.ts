import { isGone } from '@/Core/Network'

/** For the failure of a list: some servers find none as long as it has no entries. */
export function noneYet(failure: unknown): [] {
  if (isGone(failure)) return []
  throw failure
}
