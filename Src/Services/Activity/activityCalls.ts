import { API_ENDPOINTS, type RequestError, serverNow } from '@/Core/Network'
import { recordOrEmpty } from '@/Core/parsers'
import { truncate } from '@/Core/shortText'
import type { Id } from '@/Core/types'
import { server } from '@/Services/server'
import { type ActivityEvent, hasTarget } from './activityQueue'

const MAX_SIGNAL_LENGTH = 400

export const toSignalText = (text: unknown): string | undefined =>
  typeof text === 'string' ? truncate(text.trim(), MAX_SIGNAL_LENGTH) : undefined

export const toWholeSeconds = (seconds: unknown): number =>
  Math.max(0, Math.floor(Number(seconds)) || 0)

/** Not retried: if the server is not reached, the entries stay queued for the next sync. */
const postActivity = (entries: ActivityEvent[]) =>
  server.post(API_ENDPOINTS.v2.activity.sync, { entries })

const toEntry = (event: ActivityEvent): ActivityEvent => ({
  postId: event.postId ?? undefined,
  targetUserId: event.targetUserId ?? undefined,
  watchTimeSeconds: toWholeSeconds(event.watchTimeSeconds),
  occurredAt: event.occurredAt ?? new Date(serverNow()).toISOString(),
  activityType: event.activityType ?? 'WATCH_TIME',
  signalText: toSignalText(event.signalText),
})

const hasContent = (entry: ActivityEvent) =>
  hasTarget(entry) && (entry.activityType !== 'WATCH_TIME' || Boolean(entry.watchTimeSeconds))

export async function syncActivityV2(events: readonly ActivityEvent[]): Promise<void> {
  const entries = events.map(toEntry).filter(hasContent)
  if (entries.length) await postActivity(entries)
}

/** Sends an empty list, so that the server sets up the activity persona: the person's interests. */
export const ensureActivityPersonaV2 = () => postActivity([])

/** Whether the server has set up the person's activity persona. */
export const hasActivityPersonaV2 = async (): Promise<boolean> =>
  Boolean(recordOrEmpty(await server.get(API_ENDPOINTS.v2.activity.persona)).persona)

export interface WatchTime {
  postId: string
  watchTimeSeconds: number
  signalText?: string
}

const toNumericId = (postId: Id) => (Number(postId) > 0 ? Number(postId) : postId)

export async function syncPostWatchTimeBatch(entries: readonly WatchTime[]): Promise<void> {
  const items = entries
    .map(({ postId, watchTimeSeconds }) => ({
      post_id: toNumericId(postId),
      postId: toNumericId(postId),
      watch_time_seconds: toWholeSeconds(watchTimeSeconds),
    }))
    .filter((item) => item.watch_time_seconds > 0)
  if (items.length) await server.post(API_ENDPOINTS.posts.watchTimeBatch, { items })
}

export const syncPostWatchTime = async (postId: Id, seconds: number) =>
  server.post(API_ENDPOINTS.posts.watchTime(postId), {
    watch_time_seconds: toWholeSeconds(seconds),
  })

const UNAVAILABLE_STATUSES = [502, 503, 504]

/** No connection, or the server is down: a later try may succeed. */
export const isUnavailable = (error: unknown): boolean =>
  UNAVAILABLE_STATUSES.includes((error as RequestError)?.statusCode ?? 0) ||
  /503|service unavailable|network request failed|failed to fetch|econnrefused|etimedout/i.test(
    (error as Error)?.message,
  )
