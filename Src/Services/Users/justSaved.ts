import type { AnyRecord } from '@/Core/records'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import type { Id } from '@/Core/types'
import { serverMayLagBehind } from '@/Services/serverMayLagBehind'

/** The signed-in person, or one of their pages. */
interface Owner {
  isPage: boolean
  key?: Id
}

const ME: Owner = { isPage: false }
const ownerKey = ({ isPage, key }: Owner) => (isPage ? String(key) : 'me')

interface Save {
  fields: AnyRecord
  savedAt: number
  session: number
}

const savesByOwner = new Map<string, Save[]>()

/** The saves that the server's record may still lack, oldest first. */
const recentSaves = (owner: Owner) =>
  (savesByOwner.get(ownerKey(owner)) ?? []).filter(
    ({ savedAt, session }) => session === sessionNumber() && serverMayLagBehind(savedAt),
  )

/**
 * The recently saved fields of a profile, including emptied ones. They override the server's
 * record, which may be stale: else the next save would bring the old values back.
 */
export function recentlySavedFields(owner = ME): AnyRecord {
  const fields = Object.assign({}, ...recentSaves(owner).map((save) => save.fields))
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined))
}

/** Remembers saved fields. A field that is `undefined` is taken from the server's record again. */
export function rememberSavedFields(fields: AnyRecord, owner = ME): void {
  const save = { fields, savedAt: Date.now(), session: sessionNumber() }
  savesByOwner.set(ownerKey(owner), [...recentSaves(owner), save])
}
