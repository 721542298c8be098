import { isFinalRefusal, serverNow } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { currentToken } from '@/Core/Session/token'
import { readCache, removeCacheKey, writeCache } from '@/Core/Storage/caches/cacheStorage'
import type { Id } from '@/Core/types'
import {
  isUnavailable,
  syncActivityV2,
  syncPostWatchTime,
  syncPostWatchTimeBatch,
  toSignalText,
  toWholeSeconds,
  type WatchTime,
} from './activityCalls'

const SECONDS_KEY = 'watch_time_cache_v2_mmkv'
const SIGNAL_TEXTS_KEY = 'watch_time_signal_v2_mmkv'
const META_KEY = 'watch_time_meta_v2_mmkv'

const MAX_POSTS = 500
const MIN_INTERVAL_MS = 480_000
const PAUSE_MS = 1_800_000

interface SyncMeta {
  lastSyncedAt?: number
  endpointUnavailableUntil?: number
}

export function readRecord<T extends object>(key: string): Partial<T> {
  const stored = readCache(key)
  return isRecord(stored) ? (stored as Partial<T>) : {}
}

function writeMap(key: string, map: AnyRecord): void {
  const entries = Object.entries(map)
  if (entries.length) writeCache(key, Object.fromEntries(entries.slice(-MAX_POSTS)))
  else removeCacheKey(key)
}

const updateSyncTimes = (fields: SyncMeta) =>
  writeCache(META_KEY, { ...readRecord<SyncMeta>(META_KEY), ...fields })

/**
 * Adds to the time that a post was watched. It reaches the server with the next activity sync.
 * `signalText`: the post's text, a sign of the person's interests.
 */
export function addWatchTimeLocal(
  postId: Id | null | undefined,
  seconds: number,
  signalText?: string | null,
): void {
  const id = String(postId ?? '').trim()
  const watchedSeconds = toWholeSeconds(seconds)
  // A video that is stopped by a sign-out reports late: its time must not go to the next person.
  if (!id || !watchedSeconds || !currentToken()) return
  const queued = readRecord<Record<string, number>>(SECONDS_KEY)
  writeMap(SECONDS_KEY, { ...queued, [id]: (queued[id] ?? 0) + watchedSeconds })
  const text = toSignalText(signalText)
  if (text) writeMap(SIGNAL_TEXTS_KEY, { ...readRecord(SIGNAL_TEXTS_KEY), [id]: text })
}

/** The queued time per post. `signalText`: the post's text, a sign of the person's interests. */
function queuedWatchTime(): WatchTime[] {
  const texts = readRecord<Record<string, string>>(SIGNAL_TEXTS_KEY)
  return Object.entries(readRecord<Record<string, number>>(SECONDS_KEY))
    .map(([postId, seconds]) => ({
      postId,
      watchTimeSeconds: toWholeSeconds(seconds),
      signalText: texts[postId],
    }))
    .filter(({ watchTimeSeconds }) => watchTimeSeconds > 0)
}

export const isWatchTimeQueued = (): boolean => queuedWatchTime().length > 0

/** Lets the next sync run even if the last successful one was a moment ago. */
export function forgetLastWatchTimeSync(): void {
  if (isWatchTimeQueued()) updateSyncTimes({ lastSyncedAt: undefined })
}

/** Subtracts the watch time that was sent. Seconds watched in the meantime stay queued. */
function subtractSent(sent: readonly WatchTime[]): void {
  const seconds = { ...readRecord<Record<string, number>>(SECONDS_KEY) }
  const texts = { ...readRecord<Record<string, string>>(SIGNAL_TEXTS_KEY) }
  for (const { postId, watchTimeSeconds } of sent) {
    const remaining = (seconds[postId] ?? 0) - watchTimeSeconds
    if (remaining > 0) seconds[postId] = remaining
    else {
      delete seconds[postId]
      delete texts[postId]
    }
  }
  writeMap(SECONDS_KEY, seconds)
  writeMap(SIGNAL_TEXTS_KEY, texts)
}

function isDue(now: number): boolean {
  const { lastSyncedAt, endpointUnavailableUntil = 0 } = readRecord<SyncMeta>(META_KEY)
  // Ignore times too far in the future: they were stored while the phone's clock was wrong.
  const isRecent = lastSyncedAt !== undefined && Math.abs(now - lastSyncedAt) < MIN_INTERVAL_MS
  const pauseMs = endpointUnavailableUntil - now
  return !isRecent && (pauseMs <= 0 || pauseMs > PAUSE_MS)
}

const pauseSync = (now: number) => updateSyncTimes({ endpointUnavailableUntil: now + PAUSE_MS })

/** Fallback when a batch fails: one post that the server refuses must not block the others. */
async function sendOneByOne(entries: WatchTime[], now: number) {
  const finished: WatchTime[] = []
  const session = sessionNumber()
  for (const entry of entries) {
    if (session !== sessionNumber()) break
    try {
      await syncPostWatchTime(entry.postId, entry.watchTimeSeconds)
      finished.push(entry)
    } catch (error) {
      if (isFinalRefusal(error)) finished.push(entry)
      else if (isUnavailable(error)) {
        pauseSync(now)
        break
      }
    }
  }
  return finished
}

async function sendWatchTimeIfDue(): Promise<void> {
  const now = Date.now()
  const entries = isDue(now) ? queuedWatchTime() : []
  if (!entries.length) return

  const session = sessionNumber()
  const occurredAt = new Date(serverNow()).toISOString()
  const batchCalls = [
    () => syncActivityV2(entries.map((entry) => ({ ...entry, occurredAt }))),
    () => syncPostWatchTimeBatch(entries),
  ]
  for (const send of batchCalls) {
    try {
      await send()
      if (session !== sessionNumber()) return
      subtractSent(entries)
      updateSyncTimes({ lastSyncedAt: now, endpointUnavailableUntil: undefined })
      return
    } catch (error) {
      if (session !== sessionNumber()) return
      if (isUnavailable(error)) pauseSync(now)
    }
  }
  const finished = await sendOneByOne(entries, now)
  if (session !== sessionNumber()) return
  subtractSent(finished)
  if (finished.length === entries.length) updateSyncTimes({ lastSyncedAt: now })
}

let isSending = false

/**
 * Sends the queued watch time, unless it was sent in the last eight minutes (not six hours, despite
 * the name) or the server was down in the last half hour. Never throws.
 */
export async function syncQueuedWatchTimeSixHourly(): Promise<void> {
  if (!currentToken() || isSending) return
  isSending = true
  try {
    await sendWatchTimeIfDue()
  } finally {
    isSending = false
  }
}
