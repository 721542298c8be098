import type { AnyRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { enqueueCall } from '@/Services/optimisticUpdate'
import { updatePage } from '@/Services/Pages/ownPages'
import { requireParsed } from '@/Services/requireParsed'
import { currentUserNumericId } from '@/Services/Users/currentUserNumericId'
import { updateUsername } from '@/Services/Users/profile'
import { normalizeProfileUpdatePayload } from './updatedProfile'

/** The user name without blanks around it and without a leading "@". */
export const normalizeUsername = (text: string): string => text.trim().replace(/^@+/, '')

export const isUsername = (text: string): boolean => /^[A-Za-z0-9_.]+$/.test(text)

interface Owner {
  isPage: boolean
  key?: Id
}

async function send(owner: Owner, username: string): Promise<AnyRecord> {
  // Throw if the key is missing: a change meant for a page must not change the person's own name.
  const key = requireParsed(owner.key || undefined)
  const response = owner.isPage
    ? await updatePage(key, { username })
    : await updateUsername(currentUserNumericId() ?? key, username)
  return { username, ...normalizeProfileUpdatePayload(response) }
}

/**
 * Changes a user name and resolves to the server's updated record. Calls are queued, so that the
 * last chosen name wins. Callers show the new name only after this has resolved.
 */
export const changeUsername = (owner: Owner, username: string): Promise<AnyRecord> =>
  enqueueCall('username', () => send(owner, username))
