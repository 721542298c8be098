import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import { appState } from '@/Platform/frame/appState'
import { createListeners } from '@/Platform/listeners'
import { fetchChatUnreadCount } from '@/Services/Messages/chatCalls'
import { isRealtimeConnected, isRealtimeLost } from '@/Services/Realtime/realtime'
import { fetchUnreadCount } from './notificationCalls'

export interface UnreadCounts {
  notifications: number
  messages: number
}

const NO_COUNTS: UnreadCounts = { notifications: 0, messages: 0 }

let counts = NO_COUNTS
/** Counts changes and requests: a response is stale if this has gone up since its request. */
let countsVersion = 0
const listeners = createListeners()

function setCounts(next: Partial<UnreadCounts>) {
  countsVersion += 1
  const { notifications = counts.notifications, messages = counts.messages } = next
  if (notifications === counts.notifications && messages === counts.messages) return
  counts = { notifications, messages }
  listeners.notify()
}

let requestedAt = 0
/** The `countsVersion` when the latest request started. */
let versionAtLatestRequest = 0
let timer: ReturnType<typeof setTimeout> | undefined

/** Fetches the counts from the server. After a failure the current ones stay. */
export async function refreshUnreadCounts(): Promise<void> {
  clearTimeout(timer)
  timer = undefined
  if (!currentToken()) return
  requestedAt = Date.now()
  countsVersion += 1
  const versionAtRequest = countsVersion
  versionAtLatestRequest = versionAtRequest
  try {
    const [notifications, messages] = await Promise.all([
      fetchUnreadCount(),
      fetchChatUnreadCount(),
    ])
    // If the counts changed meanwhile, the response may be stale: ask again, unless a later request
    // has started.
    if (versionAtRequest === countsVersion) setCounts({ notifications, messages })
    else if (versionAtRequest === versionAtLatestRequest) refreshUnreadCountsSoon()
  } catch {
    // The next periodic refresh tries again.
  }
}

/** Live events that follow each other within this time cause only one request. */
const BATCH_MS = 1000
const CONNECTION_WAIT_MS = 3000

/** Fetches the counts shortly after a live event, once for several events. */
export function refreshUnreadCountsSoon(delayMs = BATCH_MS): void {
  timer ??= setTimeout(() => void refreshUnreadCounts(), delayMs)
}

/**
 * Refreshes the counts. If the live connection is still opening, waits a moment: once open, the
 * connection triggers a refresh itself.
 */
export function refreshUnreadCountsOnce(): void {
  if (isRealtimeConnected() || isRealtimeLost()) void refreshUnreadCounts()
  else refreshUnreadCountsSoon(CONNECTION_WAIT_MS)
}

const PERIOD_MS = 15_000
const LIVE_PERIOD_MS = 120_000

/** Refreshes the counts periodically, less often while live events report most changes. */
export function watchUnreadCounts(): () => void {
  const timer = setInterval(() => {
    const isDue = !isRealtimeConnected() || Date.now() - requestedAt >= LIVE_PERIOD_MS
    if (isDue && appState() === 'active') void refreshUnreadCounts()
  }, PERIOD_MS)
  return () => clearInterval(timer)
}

export function addUnreadNotification(): void {
  setCounts({ notifications: counts.notifications + 1 })
}

/** Call after all notifications were marked as read. */
export function resetNotificationBadge(): void {
  setCounts({ notifications: 0 })
}

export const useUnreadCounts = (): UnreadCounts => useSyncExternalStore(listeners.add, () => counts)

onSignOut('clear', () => setCounts(NO_COUNTS))
