import { serverNow } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import { createListeners } from '@/Platform/listeners'
import { normalizeMessageTimestamp, trimText } from './serverMessage'

export interface Presence {
  isOnline: boolean
  lastSeenAt?: string
}

/** Without live events, people count as online for this long after they were last active. */
const ONLINE_WINDOW_MS = 120_000

/** A status from a live event. `expiresAt` is set once no more events will come. */
interface LivePresence extends Presence {
  expiresAt?: number
}

// Not persisted: it would be stale after a restart.
let presenceByUser: ReadonlyMap<string, LivePresence> = new Map()
const listeners = createListeners()

/** Applies a live event. If it has no last-seen time, the known one is kept. */
export function applyRealtimePresence(event: unknown): void {
  if (!isRecord(event)) return
  const userId = trimText(event.userId)
  if (!userId) return
  const lastSeenAt =
    normalizeMessageTimestamp(event.lastSeenAt) ?? presenceByUser.get(userId)?.lastSeenAt
  setPresence(
    new Map(presenceByUser).set(userId, { isOnline: Boolean(event.isOnline), lastSeenAt }),
  )
}

function setPresence(next: typeof presenceByUser): void {
  presenceByUser = next
  listeners.notify()
}

/**
 * For a person whose live events stop coming: their status expires soon. Someone online counts as
 * last seen now.
 */
function withExpiry(presence: LivePresence): LivePresence {
  if (presence.expiresAt !== undefined) return presence
  const now = serverNow()
  const lastSeenAt = presence.isOnline ? new Date(now).toISOString() : presence.lastSeenAt
  return { ...presence, lastSeenAt, expiresAt: now + ONLINE_WINDOW_MS }
}

/** Call when nothing on the screen watches this person any more: their status will expire. */
export function expirePresence(userId: string): void {
  const presence = presenceByUser.get(userId)
  if (presence) setPresence(new Map(presenceByUser).set(userId, withExpiry(presence)))
}

/** Call when the live connection is lost: every status will expire. */
export const expireAllPresence = (): void =>
  setPresence(new Map([...presenceByUser].map(([id, presence]) => [id, withExpiry(presence)])))

export const clearPresence = (): void => setPresence(new Map())

export const getAllPresence = (): ReadonlyMap<string, Presence> => presenceByUser

export const onPresenceChange = listeners.add

/** Whether someone is online, and when last seen: from live events, or else from the chat list. */
export function presenceOf(
  peer: { peerUserId: string; lastSeenAt?: string },
  livePresence = presenceByUser,
  now = serverNow(),
): Presence {
  const presence: LivePresence | undefined = livePresence.get(peer.peerUserId)
  if (presence && now <= (presence.expiresAt ?? now))
    return { isOnline: presence.isOnline, lastSeenAt: presence.lastSeenAt ?? peer.lastSeenAt }
  const lastSeenAt = [presence?.lastSeenAt, peer.lastSeenAt].filter(Boolean).sort().at(-1)
  const isOnline = lastSeenAt !== undefined && now - Date.parse(lastSeenAt) <= ONLINE_WINDOW_MS
  return { isOnline, lastSeenAt }
}
