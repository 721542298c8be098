import { serverNow } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import { readCache, removeCacheKey, writeCache } from '@/Core/Storage/caches/cacheStorage'
import type { Id } from '@/Core/types'

type ActivityType =
  | 'WATCH_TIME'
  | 'LIKE'
  | 'COMMENT'
  | 'SHARE'
  | 'VIEW'
  | 'FOLLOW'
  | 'FRIEND_REQUEST'
  | 'PROFILE_VISIT'

/** What a person did with a post or with another person; one of the two ids is needed. */
export interface ActivityEvent {
  postId?: Id | null
  targetUserId?: Id | null
  /** Default: `WATCH_TIME`. */
  activityType?: ActivityType
  watchTimeSeconds?: number
  /** ISO time. Default: when the event is queued. */
  occurredAt?: string
  /** Words that describe the content: the text of the post or of the comment. */
  signalText?: string | null
}

const QUEUE_KEY = 'activity_event_queue_v2_mmkv'
const MAX_EVENTS = 500

const isId = (id?: Id | null) => String(id ?? '').trim() !== ''

export const hasTarget = (event: ActivityEvent): boolean =>
  isId(event?.postId) || isId(event?.targetUserId)

export function queuedActivityEvents(): ActivityEvent[] {
  const stored = readCache<ActivityEvent[]>(QUEUE_KEY)
  return Array.isArray(stored) ? stored.filter(hasTarget) : []
}

function writeQueue(events: ActivityEvent[]): void {
  if (events.length) writeCache(QUEUE_KEY, events.slice(-MAX_EVENTS))
  else removeCacheKey(QUEUE_KEY)
}

/** Queues an event for the next activity sync. Never throws. */
export function recordActivityEvent(event: ActivityEvent): void {
  // Events that arrive after a sign-out must not count for the next person.
  if (!currentToken() || !hasTarget(event)) return
  const occurredAt = event.occurredAt ?? new Date(serverNow()).toISOString()
  writeQueue([...queuedActivityEvents(), { ...event, occurredAt }])
}

/** Removes the very objects that `queuedActivityEvents` returned; events queued since then stay. */
export function removeActivityEvents(sent: readonly ActivityEvent[]): void {
  const sentEvents = new Set(sent)
  writeQueue(queuedActivityEvents().filter((event) => !sentEvents.has(event)))
}

export function markPostSeen(postId: Id, signalText?: string | null): void {
  recordActivityEvent({ postId, watchTimeSeconds: 0, activityType: 'VIEW', signalText })
}
