import { isFinalRefusal } from '@/Core/Network'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import { writeCache } from '@/Core/Storage/caches/cacheStorage'
import {
  ensureActivityPersonaV2,
  hasActivityPersonaV2,
  isUnavailable,
  syncActivityV2,
} from './activityCalls'
import { queuedActivityEvents, removeActivityEvents } from './activityQueue'
import {
  forgetLastWatchTimeSync,
  isWatchTimeQueued,
  readRecord,
  syncQueuedWatchTimeSixHourly,
} from './watchTime'

const PERSONA_KEY = 'watch_time_persona_meta_v2_mmkv'
const MIN_INTERVAL_MS = 480_000

async function sendQueue(): Promise<void> {
  const events = queuedActivityEvents()
  if (!events.length) return
  try {
    await syncActivityV2(events)
  } catch (error) {
    if (!isFinalRefusal(error)) return
    console.warn('Activity signals were refused and are dropped:', error)
  }
  removeActivityEvents(events)
}

let currentFlush: Promise<void> | undefined

/** Sends the queued events. A call during a flush waits for that flush. Never throws. */
export async function flushQueuedActivityEvents(): Promise<void> {
  if (!currentToken()) return
  currentFlush ??= sendQueue().finally(() => {
    currentFlush = undefined
  })
  await currentFlush
}

async function ignoreUnavailable(action: () => Promise<unknown>): Promise<void> {
  try {
    await action()
  } catch (error) {
    if (!isUnavailable(error)) throw error
  }
}

async function syncAll(): Promise<void> {
  await flushQueuedActivityEvents()
  forgetLastWatchTimeSync()
  await syncQueuedWatchTimeSixHourly()
}

let lastScheduledAt = 0
let scheduledSync: Promise<void> | undefined

/** Sends queued events and watch time, at most once in eight minutes. Never throws. */
export async function scheduleActivitySync(): Promise<void> {
  if (!currentToken()) return
  const isRecent = Date.now() - lastScheduledAt < MIN_INTERVAL_MS
  if (!scheduledSync && !isRecent) {
    lastScheduledAt = Date.now()
    scheduledSync = syncAll().finally(() => {
      scheduledSync = undefined
    })
  }
  await scheduledSync?.catch(() => {})
}

/**
 * When the person leaves the app: sends queued data. If there is none, `ensureActivityPersonaV2`
 * sends an empty list, which tells the server that the app was used.
 */
export async function flushPendingActivitySession({ forceWatchTime = false } = {}): Promise<void> {
  if (!currentToken()) return
  const isQueued = queuedActivityEvents().length > 0 || isWatchTimeQueued()
  await flushQueuedActivityEvents()
  if (forceWatchTime) forgetLastWatchTimeSync()
  await syncQueuedWatchTimeSixHourly()
  if (!isQueued) await ignoreUnavailable(() => ensureActivityPersonaV2())
}

async function setUpPersona(): Promise<void> {
  const now = Date.now()
  const session = sessionNumber()
  const { lastBootstrappedAt } = readRecord<{ lastBootstrappedAt: number }>(PERSONA_KEY)
  if (lastBootstrappedAt !== undefined && now - lastBootstrappedAt < MIN_INTERVAL_MS) return
  if (!(await hasActivityPersonaV2())) await ensureActivityPersonaV2()
  if (session === sessionNumber()) writeCache(PERSONA_KEY, { lastBootstrappedAt: now })
}

let isBootstrapping = false

/**
 * After each sign-in and app start: sends queued data, and sets up a missing activity persona. The
 * last sync is forgotten, so that watch time is sent at once.
 */
export async function bootstrapActivitySession(): Promise<void> {
  if (!currentToken() || isBootstrapping) return
  isBootstrapping = true
  try {
    await flushQueuedActivityEvents()
    forgetLastWatchTimeSync()
    await ignoreUnavailable(() => setUpPersona())
    await syncQueuedWatchTimeSixHourly()
  } finally {
    isBootstrapping = false
  }
}

onSignOut('send', ({ token }) => (token ? syncAll() : undefined))
