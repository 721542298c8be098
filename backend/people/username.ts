/*
 * Reads and checks a requested user name for any kind of record that has one.
 */
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import type { Records } from '../frame/records'

type Named = { id: number; username: string }

/** The user name that was sent. Refuses one that is malformed or taken. */
export function readUsername<T extends Named>(call: Call, records: Records<T>, owner: T): string {
  const username = call.required('username').trim()
  if (!/^[a-z0-9._]{3,30}$/i.test(username) || !/[a-z]/i.test(username))
    throw new HttpError(
      400,
      'A user name has 3 to 30 letters, digits, dots or underscores, and at least one letter.',
    )
  // Case is ignored, so `Rina` and `rina` are the same name. The owner's record is skipped, which
  // lets them change only the case.
  const isTaken = records.findFirst(
    (record) => record !== owner && record.username.toLowerCase() === username.toLowerCase(),
  )
  if (isTaken) throw new HttpError(409, 'This user name is taken.')
  return username
}
