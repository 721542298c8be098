import { isRecord } from '@/Core/records'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { phoneStorage } from '@/Platform/stores/stores'

/**
 * What somebody wrote or recorded and nobody has received. It lies beside the caches, which a session that ends
 * takes along: who has to sign in again finds it where it was.
 */
const STORED_AS = {
  messages: 'unsentMessages',
  drafts: 'messageDrafts',
  comments: 'commentDrafts',
  posts: 'postDrafts',
  clip: 'keptClip',
  support: 'unsentTickets',
  ads: 'adDrafts',
} as const

type Kind = keyof typeof STORED_AS

/** What this person has left; nothing of anybody else's. */
export function readUnsent(kind: Kind, person: string): Record<string, unknown> {
  try {
    const stored: unknown = JSON.parse(phoneStorage.get(STORED_AS[kind]) ?? 'null')
    if (isRecord(stored) && stored.person === person && isRecord(stored.unsent)) {
      return stored.unsent
    }
  } catch (error) {
    console.warn('What was not sent could not be read', error)
  }
  return {}
}

let isLeaving = false

/** Whether there is anything of this person's that signing out would delete. */
export const hasUnsent = (person: string): boolean =>
  (Object.keys(STORED_AS) as Kind[]).some(
    (kind) => Object.keys(readUnsent(kind, person)).length > 0,
  )

export function keepUnsent(kind: Kind, person: string, unsent: object): void {
  if (isLeaving) return
  try {
    if (Object.keys(unsent).length) {
      phoneStorage.set(STORED_AS[kind], JSON.stringify({ person, unsent }))
    } else phoneStorage.remove(STORED_AS[kind])
  } catch (error) {
    console.warn('What was not sent could not be stored', error)
  }
}

// Who signs out leaves nothing behind, whatever still changes until they are gone.
onSignOut('send', () => {
  isLeaving = true
  for (const name of Object.values(STORED_AS)) phoneStorage.remove(name)
})
onSignOut('clear', () => {
  isLeaving = false
})
