import type { AnyRecord } from '@/Core/records'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import type { Id } from '@/Core/types'
import { mayBeStale } from '@/Services/mayBeStale'

/** The signed-in person, or one of their pages. */
interface Owner {
  isPage: boolean
  key?: Id
}

const ME: Owner = { isPage: false }
const placeOf = ({ isPage, key }: Owner) => (isPage ? String(key) : 'me')

interface Save {
  fields: AnyRecord
  at: number
  session: number
}

const saves = new Map<string, Save[]>()

/** The saves that the server's record may still lack, oldest first. */
const recentSaves = (owner: Owner) =>
  (saves.get(placeOf(owner)) ?? []).filter(
    ({ at, session }) => session === sessionNumber() && mayBeStale(at),
  )

/**
 * The recently saved fields of a profile, including emptied ones. They override the server's
 * record, which may be stale: else the next save would bring the old values back.
 */
export function justSaved(owner = ME): AnyRecord {
  const fields = Object.assign({}, ...recentSaves(owner).map((save) => save.fields))
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined))
}

/** Remembers saved fields. A field that is `undefined` is taken from the server's record again. */
export function noteSaved(fields: AnyRecord, owner = ME): void {
  const save = { fields, at: Date.now(), session: sessionNumber() }
  saves.set(placeOf(owner), [...recentSaves(owner), save])
}
