import type { AnyRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { inTurn } from '@/Services/optimisticUpdate'
import { updatePage } from '@/Services/Pages/ownPages'
import { requireParsed } from '@/Services/requireParsed'
import { ownNumber } from '@/Services/Users/ownNumber'
import { updateUsername } from '@/Services/Users/profile'
import { normalizeProfileUpdatePayload } from './updatedProfile'

/** Without what people write before it. */
export const bareUsername = (text: string): string => text.trim().replace(/^@+/, '')

export const isUsername = (text: string): boolean => /^[A-Za-z0-9_.]+$/.test(text)

interface Owner {
  isPage: boolean
  key?: Id
}

async function send(owner: Owner, username: string): Promise<AnyRecord> {
  // Whoever acts as a page that is not known well enough must not change their own name instead.
  const key = requireParsed(owner.key || undefined)
  const answer = owner.isPage
    ? await updatePage(key, { username })
    : await updateUsername(ownNumber() ?? key, username)
  return { username, ...normalizeProfileUpdatePayload(answer) }
}

/**
 * Gives what the server says of the person or page then. The name that was chosen last has to arrive
 * last. Callers show it once it has arrived.
 */
export const changeUsername = (owner: Owner, username: string): Promise<AnyRecord> =>
  inTurn('username', () => send(owner, username))
