import { isRefusal } from '@/Core/Network'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { writeCache } from '@/Core/Storage/caches/cacheStorage'
import {
  ensureActivityPersonaV2,
  fetchActivityPersonaV2,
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

type Token = string | null | undefined

const PERSONA_META = 'watch_time_persona_meta_v2_mmkv'
const SYNC_EVERY_MS = 480_000

async function sendQueue(token: string): Promise<void> {
  const events = queuedActivityEvents()
  if (!events.length) return
  try {
    await syncActivityV2(events, token)
  } catch (error) {
    if (!isRefusal(error)) return
    console.warn('Activity signals were refused and are dropped:', error)
  }
  removeActivityEvents(events)
}

let flushUnderWay: Promise<void> | undefined

/** Sends the queued signals. A call during a flush waits for that one. Never fails. */
export async function flushQueuedActivityEvents(token: Token): Promise<void> {
  if (!token) return
  flushUnderWay ??= sendQueue(token).finally(() => {
    flushUnderWay = undefined
  })
  await flushUnderWay
}

async function ignoreUnavailable(step: () => Promise<unknown>): Promise<void> {
  try {
    await step()
  } catch (error) {
    if (!isUnavailable(error)) throw error
  }
}

async function syncAll(token: string): Promise<void> {
  await flushQueuedActivityEvents(token)
  forgetLastWatchTimeSync()
  await syncQueuedWatchTimeSixHourly(token)
}

let lastScheduledAt = 0
let scheduledRun: Promise<void> | undefined

/** Sends everything, at most once in eight minutes. Never fails. */
export async function scheduleActivitySync(token: Token): Promise<void> {
  if (!token) return
  const isRecent = Date.now() - lastScheduledAt < SYNC_EVERY_MS
  if (!scheduledRun && !isRecent) {
    lastScheduledAt = Date.now()
    scheduledRun = syncAll(token).finally(() => {
      scheduledRun = undefined
    })
  }
  await scheduledRun?.catch(() => {})
}

/** Sends what waits as the person leaves the app; when nothing does, only a sign of life. */
export async function flushPendingActivitySession(
  token: Token,
  { forceWatchTime = false } = {},
): Promise<void> {
  if (!token) return
  const isQueued = queuedActivityEvents().length > 0 || isWatchTimeQueued()
  await flushQueuedActivityEvents(token)
  if (forceWatchTime) forgetLastWatchTimeSync()
  await syncQueuedWatchTimeSixHourly(token)
  if (!isQueued) await ignoreUnavailable(() => ensureActivityPersonaV2(token))
}

async function setUpPersona(token: string): Promise<void> {
  const now = Date.now()
  const session = sessionNumber()
  const { lastBootstrappedAt } = readRecord<{ lastBootstrappedAt: number }>(PERSONA_META)
  if (lastBootstrappedAt !== undefined && now - lastBootstrappedAt < SYNC_EVERY_MS) return
  const { responseObject } = await fetchActivityPersonaV2(token)
  if (!responseObject?.persona) await ensureActivityPersonaV2(token)
  if (session === sessionNumber()) writeCache(PERSONA_META, { lastBootstrappedAt: now })
}

let isBootstrapping = false

/** Once after each sign-in and start: what waits goes out and the server knows the person. */
export async function bootstrapActivitySession(token: Token): Promise<void> {
  if (!token || isBootstrapping) return
  isBootstrapping = true
  try {
    await flushQueuedActivityEvents(token)
    forgetLastWatchTimeSync()
    await ignoreUnavailable(() => setUpPersona(token))
    await syncQueuedWatchTimeSixHourly(token)
  } finally {
    isBootstrapping = false
  }
}

onSignOut('send', ({ token }) => (token ? syncAll(token) : undefined))
