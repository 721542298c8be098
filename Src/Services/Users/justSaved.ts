import type { AnyRecord } from '@/Core/records'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import type { Id } from '@/Core/types'
import { mayBeBehind } from '@/Services/mayBeBehind'

/** The signed-in person, or one of their pages. */
interface Owner {
  isPage: boolean
  key?: Id
}

const ME: Owner = { isPage: false }
const placeOf = ({ isPage, key }: Owner) => (isPage ? String(key) : 'me')

const saved = new Map<string, { fields: AnyRecord; at: number; session: number }>()

/**
 * What has just been saved of a profile, also what was emptied. It counts whatever the server gives, or the
 * next save would publish the former again.
 */
export function justSaved(owner = ME): AnyRecord {
  const last = saved.get(placeOf(owner))
  return last?.session === sessionNumber() && mayBeBehind(last.at) ? last.fields : {}
}

/** Undefined: from now on the server is asked for that one. */
export function noteSaved(fields: AnyRecord, owner = ME): void {
  const all = Object.entries({ ...justSaved(owner), ...fields })
  const known = Object.fromEntries(all.filter(([, value]) => value !== undefined))
  saved.set(placeOf(owner), { fields: known, at: Date.now(), session: sessionNumber() })
}
