import {
  API_ENDPOINTS,
  type ApiResponse,
  BASE_URL,
  FetchClient,
  type RequestError,
  V2_BASE_URL,
} from '@/Core/Network'
import type { Id } from '@/Core/types'
import { bearer } from '@/Services/request'
import { type ActivityEvent, hasTarget } from './activityQueue'

type Token = string | null | undefined

const MOST_SIGNAL_TEXT = 400

export const signalTextOf = (text: unknown): string | undefined =>
  typeof text === 'string' ? text.trim().slice(0, MOST_SIGNAL_TEXT) : undefined

export const wholeSeconds = (seconds: unknown): number =>
  Math.max(0, Math.floor(Number(seconds)) || 0)

const NOTHING_TO_SEND: ApiResponse = { success: true }

/** What is not accepted stays queued on the phone and goes out with the next sync: no retries. */
const post = (address: string, body: unknown, token: Token) =>
  FetchClient.post(address, body, bearer(token), { once: true })

const postActivity = (entries: ActivityEvent[], token: Token) =>
  post(V2_BASE_URL + API_ENDPOINTS.v2.activity.sync, { entries }, token)

const toEntry = (event: ActivityEvent): ActivityEvent => ({
  postId: event.postId ?? undefined,
  targetUserId: event.targetUserId ?? undefined,
  watchTimeSeconds: wholeSeconds(event.watchTimeSeconds),
  occurredAt: event.occurredAt ?? new Date().toISOString(),
  activityType: event.activityType ?? 'WATCH_TIME',
  signalText: signalTextOf(event.signalText),
})

const saysSomething = (entry: ActivityEvent) =>
  hasTarget(entry) && (entry.activityType !== 'WATCH_TIME' || Boolean(entry.watchTimeSeconds))

export async function syncActivityV2(events: readonly ActivityEvent[], token: Token) {
  const entries = events.map(toEntry).filter(saysSomething)
  return entries.length ? postActivity(entries, token) : NOTHING_TO_SEND
}

/** An empty list makes the server set up the person's activity persona. */
export const ensureActivityPersonaV2 = (token: Token) => postActivity([], token)

export const fetchActivityPersonaV2 = (token: Token) =>
  FetchClient.get<{ persona?: unknown }>(
    V2_BASE_URL + API_ENDPOINTS.v2.activity.persona,
    bearer(token),
  )

export interface WatchTime {
  postId: string
  watchTimeSeconds: number
  signalText?: string
}

const asNumberId = (postId: Id) => (Number(postId) > 0 ? Number(postId) : postId)

export async function syncPostWatchTimeBatch(entries: readonly WatchTime[], token: Token) {
  const items = entries
    .map(({ postId, watchTimeSeconds }) => ({
      post_id: asNumberId(postId),
      postId: asNumberId(postId),
      watch_time_seconds: wholeSeconds(watchTimeSeconds),
    }))
    .filter((item) => item.watch_time_seconds > 0)
  if (!items.length) return NOTHING_TO_SEND
  return post(BASE_URL + API_ENDPOINTS.posts.watchTimeBatch, { items }, token)
}

export const syncPostWatchTime = async (postId: Id, seconds: number, token: Token) =>
  post(
    BASE_URL + API_ENDPOINTS.posts.watchTime(postId),
    { watch_time_seconds: wholeSeconds(seconds) },
    token,
  )

/** No connection, or a service that is down: worth waiting for. */
export const isUnavailable = (error: unknown): boolean =>
  /503|service unavailable|network request failed|failed to fetch|econnrefused|etimedout/i.test(
    (error as Error)?.message,
  )

/** The server will never take this: sending it again would only block what comes after it. */
export function isRefused(error: unknown): boolean {
  const status = (error as RequestError)?.statusCode ?? 0
  return status >= 400 && status < 500 && ![401, 408, 429].includes(status)
}
